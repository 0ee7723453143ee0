/*
 * Tests the tabs in both their uses: as panels with content of their own, and as labels of child
 * routes. Both hosts inherit a list of reports, to which each selectedChange adds the index and
 * label of the tab, or undefined when none is active. The content tests change the labels or press
 * keys; the route tests navigate through a RouterTestingHarness or click, at a wide and a narrow
 * viewport, and compare the list with the steps taken.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { ModalContainer } from '../modal/modal-container/modal-container';
import { Tab } from './tab';
import { TabSelection, Tabs } from './tabs';

abstract class Reporting {
  readonly reports: (string | undefined)[] = [];

  /**
   * The undefined is recorded too, so that losing the active tab shows up as an entry of its own.
   */
  protected report(selection: TabSelection | undefined): void {
    this.reports.push(selection && `${selection.index} ${selection.tab.label()}`);
  }
}

@Component({
  selector: 'kn-test-host',
  imports: [Tab, Tabs],
  template: `
    <kn-tabs (selectedChange)="report($event)">
      @for (label of labels(); track label) {
        <kn-tab [label]="label">Content of {{ label }}</kn-tab>
      }
    </kn-tabs>
  `,
})
class ContentHost extends Reporting {
  readonly labels = signal(['Plan', 'Photos', 'History']);
}

@Component({ selector: 'kn-test-child', template: `<p>Child</p>` })
class Child {}

@Component({
  selector: 'kn-test-routes',
  imports: [ModalContainer, Tab, Tabs],
  template: `
    <kn-tabs responsive (selectedChange)="report($event)">
      @if (hasOverview()) {
        <kn-tab path="" label="Overview" />
      }
      <kn-tab path="details" label="Details" />
      <kn-tab path="tables" label="Tables" />
    </kn-tabs>
    <kn-modal-container />
  `,
})
class RouteHost extends Reporting {
  /**
   * Taking the overview away leaves the address /site without a matching tab.
   */
  readonly hasOverview = signal(true);
}

describe('kn-tabs', () => {
  const tab = (name: string) => page.getByRole('tab', { name });
  // Tabs that aren't active are hidden by display: none and drop out of role queries, so this
  // finds the shown panel alone.
  const panel = page.getByRole('tabpanel');

  it('shows the content of the tab that the user picks', async () => {
    const { componentInstance: host } = TestBed.createComponent(ContentHost);
    await expect.element(panel).toHaveTextContent('Content of Plan');
    await tab('Photos').click();
    await expect.element(panel).toHaveTextContent('Content of Photos');
    // The click left the focus on the second tab. One arrow key leads to the third, the next wraps
    // round to the first. A panel takes its accessible name from the button that aria-labelledby
    // points to.
    for (const name of ['History', 'Plan']) {
      await userEvent.keyboard('{ArrowRight}');
      await expect.element(panel).toHaveAccessibleName(name);
    }
    await expect.element(tab('Plan')).toHaveFocus();
    expect(host.reports).toEqual(['0 Plan', '1 Photos', '2 History', '0 Plan']);
  });

  it('shows another tab when the shown one goes, and a late one when there was none', async () => {
    const fixture = TestBed.createComponent(ContentHost);
    const host = fixture.componentInstance;
    const withTabs = async (...labels: string[]) => {
      host.labels.set(labels);
      await fixture.whenStable();
      // The latest report, which may be older than the last change of labels.
      return host.reports.at(-1);
    };
    expect(await withTabs('Plan', 'Photos', 'History')).toBe('0 Plan');
    expect(await withTabs('Photos', 'History')).toBe('0 Photos');
    // Photos now stands at index 1, yet the latest report still says 0: it stayed active, and a
    // mere shift of position isn't reported.
    expect(await withTabs('New', 'Photos', 'History')).toBe('0 Photos');
    expect(await withTabs()).toBeUndefined();
    expect(await withTabs('Late')).toBe('0 Late');
  });

  it('refuses a tab without its set', () => {
    // Created alone, the tab finds no Tabs to inject, and its constructor never gets to join one.
    expect(() => TestBed.createComponent(Tab)).toThrow('used outside of a parent');
  });

  describe('with paths', () => {
    async function show(address: string) {
      // The path "others" is a valid child route but belongs to no tab.
      const children = ['details', 'tables', 'others'].map((path) => ({ path, component: Child }));
      TestBed.configureTestingModule({
        providers: [
          provideTranslateService(),
          provideRouter([{ path: 'site', component: RouteHost, children }]),
        ],
      });
      const harness = await RouterTestingHarness.create();
      // Naming RouteHost makes the harness check that this component was activated, and returns
      // its instance. Later navigation below /site reuses it, so its reports add up.
      const host = await harness.navigateByUrl(address, RouteHost);
      await harness.fixture.whenStable();
      return { harness, host };
    }

    it('follow the address', async () => {
      const { harness, host } = await show('/site');
      await harness.navigateByUrl('/site/details;sort=name');
      await expect.element(page.getByText('Child')).toBeVisible();
      await harness.navigateByUrl('/site/others');
      await harness.navigateByUrl('/site');
      host.hasOverview.set(false);
      await harness.fixture.whenStable();
      // A tab without params matches whatever matrix parameters the address has, so
      // "details;sort=name" selects Details. The first undefined comes from "others", the second
      // from removing the overview while the address stays /site.
      expect(host.reports).toEqual(['0 Overview', '1 Details', undefined, '0 Overview', undefined]);
    });

    it('are links', async () => {
      await page.viewport(1000, 600);
      const { host } = await show('/site/details');
      await page.getByRole('link', { name: 'Tables' }).click();
      // The click returns before the navigation has ended, so the reports are polled.
      await expect.poll(() => host.reports).toEqual(['1 Details', '2 Tables']);
      await page.getByRole('link', { name: 'Overview' }).click();
      await expect.poll(() => host.reports.at(-1)).toBe('0 Overview');
    });

    it('are a list on a phone', async () => {
      await page.viewport(400, 600);
      const { host } = await show('/site/details');
      // At this width a single button replaces the links, and the tabs appear as options only once
      // it is pressed.
      await expect.element(page.getByRole('link')).not.toBeInTheDocument();
      await page.getByRole('button').click();
      await expect.element(page.getByRole('option', { name: 'Details', selected: true })).toBeVisible();
      await page.getByRole('option', { name: 'Tables' }).click();
      await expect.element(page.getByRole('heading', { name: 'Tables' })).toBeVisible();
      await page.getByRole('button').click();
      // Escape closes the list without a choice: the button reads as collapsed again, and no third
      // report follows.
      await userEvent.keyboard('{Escape}');
      await expect.element(page.getByRole('button')).toHaveAttribute('aria-expanded', 'false');
      expect(host.reports).toEqual(['1 Details', '2 Tables']);
    });
  });
});
