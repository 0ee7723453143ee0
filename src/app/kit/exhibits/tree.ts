/*
 * Draws nested records as a tree. One template renders a list and calls itself with the `folders`
 * of each record, so the depth follows the data. The rows end up side by side in the document, not
 * inside one another; the root directive gets the same records and the name of the property that
 * nests them.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component } from '@angular/core';
import { Directory } from '@library/kit/directory/directory';
import { DirectoryIndicator } from '@library/kit/directory/directory-indicator';
import { DirectoryRoot } from '@library/kit/directory/directory-root';

@Component({
  selector: 'kv-tree-exhibit',
  imports: [Directory, DirectoryIndicator, DirectoryRoot, NgTemplateOutlet],
  template: `
    <section>
      <h2>A tree of records</h2>
      <div class="tree" knDirectoryRoot childrenProperty="folders" [root]="root">
        <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ folders: root }" />
        <ng-template #rows let-folders="folders">
          @for (folder of folders; track folder) {
            <div knDirectory [item]="folder">
              <kn-directory-indicator [label]="folder.name" [icon]="folder.folders ? 'folder' : 'file'" />
            </div>
            <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ folders: folder.folders }" />
          }
        </ng-template>
      </div>
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: '.tree { width: 100% }',
})
export class TreeExhibit {
  /**
   * A record without `folders` ends the recursion and gets the file icon, as "South side" does.
   */
  protected readonly root = [
    {
      name: 'North side',
      folders: [
        { name: 'Plans', folders: [{ name: 'Ground floor' }, { name: 'First floor' }] },
        { name: 'Photos', folders: [{ name: 'Scaffold, second level, after the storm of last night' }] },
      ],
    },
    { name: 'South side' },
  ];
}
