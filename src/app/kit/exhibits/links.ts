/*
 * Shows the input for links to content in its various states, with forms, pages and uploads
 * answered in memory. The component provides its own PublishedContent and FileUploader, which hold
 * for its template and leave the rest of the application alone. Forms are found and pages are
 * refused, so both outcomes of a lookup can be seen side by side.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { ContentLink } from '@library/inputs/content-link/content-link';
import { LinkContentType, PublishedContent } from '@sdk';

const forms = [
  { identifier: 'incident-report', label: 'Incident report' },
  { identifier: 'site-inspection', label: 'Site inspection' },
];

/** Has two forms, and fails when it is asked for pages. */
const content: Partial<PublishedContent> = {
  queryForms: async () => forms,
  // The exclamation mark only quiets the compiler: an identifier that is not in the list still
  // resolves to undefined.
  getForm: async (id) => forms.find(({ identifier }) => identifier === id)!,
  // Returns a rejected promise instead of throwing, so the failure arrives the way a failed
  // request does.
  queryPages: () => Promise.reject(new Error('No network')),
  getPage: () => Promise.reject(new Error('No network')),
};

@Component({
  selector: 'kv-links-exhibit',
  imports: [ContentLink],
  template: `
    <div class="columns">
      <kn-content-link label="Empty" placeholder="Nothing yet" />
      <kn-content-link label="Form" [value]="form" />
      <kn-content-link label="Page" [value]="page" />
      <kn-content-link label="Web address" [value]="address" [allowedTypes]="[address.type]" />
      <kn-content-link label="Wrong" [control]="wrong" />
      <kn-content-link label="Disabled" disabled="true" [value]="address" />
      <kn-content-link class="warning" label="Warning" [value]="form" />
      <kn-content-link class="external-error" label="External error" [value]="form" />
      <kn-content-link class="table-cell" label="Table cell" [value]="form" />
    </div>
    <kn-content-link class="inline" label="Inline" [value]="form" />
  `,
  styleUrl: './exhibit.css',
  providers: [
    { provide: PublishedContent, useValue: content },
    { provide: FileUploader, useValue: { upload: async () => ({ id: crypto.randomUUID() }) } },
  ],
})
export class LinksExhibit {
  /**
   * The id has to be an identifier from the forms above for getForm to find it. The label differs
   * on purpose of comparison: the list calls the same form 'Site inspection'.
   */
  protected readonly form = {
    type: LinkContentType.Form,
    id: 'site-inspection',
    label: 'How we look at a site before the work begins',
  };
  /**
   * No list knows this id; looking it up through getPage is refused, which leaves this label as
   * the only text at hand.
   */
  protected readonly page = { type: LinkContentType.Page, id: 'rules', label: 'Safety rules' };
  /**
   * The template also takes the allowed type from here, so the two cannot drift apart.
   */
  protected readonly address = { type: LinkContentType.Url, id: 'tides.example', label: 'Tide tables' };
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Sets the touched state before the template is first drawn.
    this.wrong.markAsTouched();
  }
}
