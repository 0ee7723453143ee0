/*
 * Tests expanders nested three deep, with the innermost in a component of its own. It covers what
 * counts as expanded, the button on either side of the header, its name, and opening or closing a
 * whole tree. The last goes both ways: through the outer expander, which passes the call inwards,
 * and through the service, which knows all of them.
 */
import { Component, signal, viewChildren } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Expander } from './expander';
import { ExpanderHeader } from './expander-header';
import { ExpandersService } from './expanders-service';

/**
 * Its expander is in another template than the outer two, so it shows that nesting is found
 * through injection and not through a view query of the host. `changes` counts how often it was
 * told.
 */
@Component({
  selector: 'kn-test-inner',
  imports: [Expander, ExpanderHeader],
  template: `
    <kn-expander (isExpandedChange)="changes.push($event)">
      <div expanderHeader>Inner</div>
      <p expanderBody>Deep</p>
    </kn-expander>
  `,
})
class InnerHost {
  readonly changes: boolean[] = [];
}

@Component({
  selector: 'kn-test-host',
  imports: [Expander, ExpanderHeader, InnerHost],
  template: `
    <kn-expander [isExpanded]="isExpanded()" [actionBtn]="actionBtn()">
      <div expanderHeader>
        <h3>Outer</h3>
        <button type="button" (click)="print()">Print</button>
      </div>
      <div expanderBody>
        <p>Content</p>
        <kn-expander>
          <div expanderHeader>Middle</div>
          <div expanderBody><kn-test-inner /></div>
        </kn-expander>
      </div>
    </kn-expander>
  `,
})
class TestHost {
  /**
   * Typed `unknown`, because the input also takes strings and `undefined`.
   */
  readonly isExpanded = signal<unknown>(true);
  readonly print = vi.fn();
  readonly actionBtn = signal(false);
  /**
   * Holds the outer and the middle expander. The innermost belongs to the view of `InnerHost` and
   * isn't among them.
   */
  readonly expanders = viewChildren(Expander);
  readonly inner = viewChildren(InnerHost);
}

describe('kn-expander', () => {
  async function show() {
    // Expanders inject the service optionally; without this provider they would work but not
    // register.
    TestBed.configureTestingModule({ providers: [provideTranslateService(), ExpandersService] });
    const fixture = TestBed.createComponent(TestHost);
    await fixture.whenStable();
    return fixture.componentInstance;
  }

  const content = () => page.getByText('Content');
  const button = (name: string) => page.getByRole('button', { name }).first();

  it.each([
    [true, true],
    ['true', true],
    ['false', false],
    [undefined, false],
  ])('takes %o as expanded: %o', async (value, shown) => {
    const host = await show();
    host.isExpanded.set(value);
    // A closed body stays in the DOM, so the test asks for visibility and not for presence.
    await expect.poll(() => content().element().checkVisibility()).toBe(shown);
  });

  it('is opened and closed by its button, which may stand on either side', async () => {
    const host = await show();
    await button(`${SharedTermsTK.ActionCollapse} Outer`).click();
    await expect.element(content()).not.toBeVisible();
    host.actionBtn.set(true);
    // The heading's parent is the element with `expanderHeader`, whose last child shows on which
    // side the button stands.
    const header = () => page.getByText('Outer').element().parentElement!;
    await expect.poll(() => header().lastElementChild?.localName).toBe('kn-expander-button');
    // The other side has a newly made button. The state is held by the expander, so the move must
    // not open it.
    await expect.element(content()).not.toBeVisible();
    await button(`${SharedTermsTK.ActionExpand} Outer`).click();
    await expect.element(content()).toBeVisible();
  });

  it('opens and closes by a press on its title, not on other buttons of the header', async () => {
    const host = await show();
    await button('Print').click();
    // The press on Print reaches its own handler and leaves the expander open.
    expect(host.print).toHaveBeenCalledOnce();
    await expect.element(content()).toBeVisible();
    // The reach of the button lies over the title.
    await page.getByText('Outer').click({ force: true });
    await expect.element(content()).not.toBeVisible();
  });

  it('is named after its header, also without a heading', async () => {
    await show();
    // "Middle" is plain text in a `div`, so the name comes from the header's text and not from a
    // heading's id.
    await expect.element(button(`${SharedTermsTK.ActionCollapse} Middle`)).toBeVisible();
  });

  it('takes the expanders inside it along, each of them once', async () => {
    const host = await show();
    // Each expander is known only to the nearest one around it. The call goes from Outer to Middle
    // to Inner, and so reaches the innermost once and not again from Outer.
    host.expanders()[0].collapseAll();
    host.expanders()[0].expandAll();
    expect(host.inner()[0].changes).toEqual([false, true]);
    // The service calls plain `collapse` on each registered expander, without going inwards, so
    // again there is just one more entry.
    TestBed.inject(ExpandersService).collapseAll();
    expect(host.inner()[0].changes).toEqual([false, true, false]);
  });
});
