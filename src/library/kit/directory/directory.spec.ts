/*
 * Renders a tree of folders through a template that calls itself, and checks which rows show and
 * what lines they draw. The rows end up as siblings in the page, so a closed row can hide those
 * below it only through what the root directive knows of the tree. The helpers of `show` query the
 * page anew on each call and can be used before and after a change.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { Directory } from './directory';
import { DirectoryIndicator } from './directory-indicator';
import { DirectoryRoot } from './directory-root';

interface Folder {
  name: string;
  folders?: Folder[];
}

/**
 * Stands apart so that a test can later make the same record the top of a tree.
 */
const plans: Folder = { name: 'plans', folders: [{ name: 'north' }, { name: 'south' }] };
const site: Folder = { name: 'site', folders: [plans, { name: 'photos', folders: [{ name: 'may' }] }] };

@Component({
  selector: 'kn-test-host',
  imports: [Directory, DirectoryIndicator, DirectoryRoot, NgTemplateOutlet],
  template: `
    <div knDirectoryRoot childrenProperty="folders" [root]="root()">
      <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ folders: root() }" />
      <ng-template #rows let-folders="folders">
        @for (folder of folders; track folder) {
          <div knDirectory [item]="folder" [expanded]="folder.name === closed() ? false : undefined">
            <kn-directory-indicator [label]="folder.name" />
          </div>
          <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ folders: folder.folders }" />
        }
      </ng-template>
    </div>
  `,
})
class TestHost {
  readonly root = signal([site]);
  readonly closed = signal('');
}

describe('knDirectory', () => {
  async function show(closed = '') {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(TestHost);
    fixture.componentInstance.closed.set(closed);
    await fixture.whenStable();
    // Rows that don't show are told by their height, which is 0 for an element that is not drawn.
    const rows = () =>
      [...fixture.nativeElement.querySelectorAll('[knDirectory]')].filter((row) => row.clientHeight);
    const names = () => rows().map((row) => row.textContent.trim());
    // Finds the row by name among the visible ones, so a hidden row cannot be toggled.
    const toggle = (name: string) =>
      page.elementLocator(rows()[names().indexOf(name)]).getByRole('button').click();
    return { fixture, rows, names, toggle };
  }

  it('hides all below a closed row, and shows it again as it was', async () => {
    const { names, toggle } = await show();
    expect(names()).toEqual(['site', 'plans', 'north', 'south', 'photos', 'may']);
    await toggle('plans');
    expect(names()).toEqual(['site', 'plans', 'photos', 'may']);
    await toggle('site');
    expect(names()).toEqual(['site']);
    // 'plans' was closed before 'site' and stays so: each node keeps its own state, and closing a
    // row does not touch those below.
    await toggle('site');
    expect(names()).toEqual(['site', 'plans', 'photos', 'may']);
  });

  it('starts closed where asked, and follows a new tree', async () => {
    const { fixture, names } = await show('photos');
    expect(names()).not.toContain('may');
    // The former child now stands at the top, with its place computed anew and no row above it to
    // hide it.
    fixture.componentInstance.root.set([plans]);
    await fixture.whenStable();
    expect(names()).toEqual(['plans', 'north', 'south']);
  });

  it('draws the lines that lead to each row', async () => {
    const { rows } = await show();
    const linesOf = (cell: Element) => [...cell.classList].filter((name) => name !== 'indicator').join(' ');
    const lines = rows().map((row) => [...row.querySelectorAll('.indicator')].map(linesOf));
    // Take 'north', the third row: 'vertical' since 'photos' follows its parent 'plans', then an
    // elbow that runs on since 'south' follows, then an empty cell as it has no children. For
    // 'may' the first cell is empty, because 'photos' is the last child of 'site'.
    expect(lines).toEqual([
      ['vertical-bottom'],
      ['horizontal-line vertical', 'vertical-bottom'],
      ['vertical', 'horizontal-line vertical', ''],
      ['vertical', 'horizontal-line vertical-top', ''],
      ['horizontal-line vertical-top', 'vertical-bottom'],
      ['', 'horizontal-line vertical-top', ''],
    ]);
  });

  it('shows a folder alone where there is no row', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    // Created without a `Directory` around it, so the cells fall back to a single empty one that
    // carries the icon. The warning comes from the constructor, so the spy has to be in place
    // before.
    const fixture = TestBed.createComponent(DirectoryIndicator);
    await fixture.whenStable();
    expect(fixture.nativeElement.querySelectorAll('.indicator')).toHaveLength(1);
    expect(warn).toHaveBeenCalledWith('DirectoryIndicator: Directory not provided');
  });
});
