/*
 * Renders a page, a collection item, a file list and a view from sample content. Two resources
 * send field definitions and values through ContentDisplayService, one for the page and one for a
 * record, and the template passes on undefined until they have loaded. The file list goes round
 * the service: its field is only normalized. The definition and the values of the record both come
 * from one list of pairs, which keeps their identifiers in step.
 */
import { Component, inject, resource } from '@angular/core';
import { Field, FieldTemplate, FieldType } from '@sdk';
import { normalizeRuntimeField } from '@library/form-engine/definition/normalize-runtime-field';
import { ContentDisplayService } from '@library/content-display/content-display-service';
import { MediaDescription } from '@library/content-display/descriptions/media-description';
import { CollectionItem } from '@library/content-display/renderers/collection-item';
import { Page } from '@library/content-display/renderers/page';
import { View } from '@library/content-display/renderers/view';

/**
 * Gives an SVG as a data URL, so no request is made for it. The viewBox stays at 600 by 400, so
 * width and height change the size of the picture but not the drawing. The encoding is needed
 * because a bare # in a colour would begin the fragment and cut the URL short.
 */
const drawing = (colour: string, width = 600, height = 400) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 600 400"><rect width="600" height="400" fill="${colour}"/><path d="M40 340 L300 80 L560 340 Z M300 80 V340" fill="none" stroke="#fff" stroke-width="12"/></svg>`,
  )}`;
/**
 * Only the second picture has a description, so both cases can be seen wherever the list is used.
 */
const pictures = [
  { url: drawing('#177e89'), title: 'The roof from the south' },
  { url: drawing('#325786'), title: 'The roof from the east', description: 'A roof against a blue sky' },
];

/**
 * These identifiers have to equal the property names in the sites below, since that is all that
 * ties a value to its field.
 */
const site: Field[] = [
  { type: FieldType.Text, identifier: 'name', label: 'Name' },
  { type: FieldType.Phone, identifier: 'phone', label: 'Phone' },
  { type: FieldType.Date, identifier: 'since', label: 'Open since' },
  { type: FieldType.ImageList, identifier: 'pictures', label: 'Pictures' },
  { type: FieldType.MultiText, identifier: 'about', label: 'About' },
];
/**
 * The second site leaves out pictures and about, so the table and the links also meet a record
 * with missing values.
 */
const sites = [
  {
    id: 1,
    name: 'North pier',
    phone: '020 7946 0101',
    since: '2024-03-01',
    pictures,
    about: 'Wear a **vest**.',
  },
  { id: 2, name: 'West tower', phone: '020 7946 0103', since: '2025-11-20' },
];
/** A copy for each: published content shares nothing. */
const links = () => structuredClone({ type: FieldType.LinkList, fields: site, value: sites });

/**
 * The parameter counts repetitions, not characters: text(2) gives the two sentences twice over.
 */
const text = (length: number) =>
  'Whoever works on the deck wears a helmet, a vest and a line. Report what is broken before you leave. '.repeat(
    length,
  );

/**
 * Used twice: as one block of the page, and in the class, where field and content are handed over
 * separately.
 */
const files = {
  type: FieldType.FileList,
  label: 'Rules',
  help: 'Read them **before** you start.',
  value: [
    { title: 'Safety rules.pdf', url: '/assets/rules.pdf' },
    { title: 'Rope & hook.pdf', url: '/assets/hook.pdf' },
  ],
};

/**
 * Each field here carries its own value, unlike the fields of the record, whose values lie in a
 * separate object. The two blocks of sites call links() separately, so a change to one while it is
 * rendered cannot reach the other.
 */
const page: Field[] = [
  { type: FieldType.MultiText, value: `# Working at height\n\n${text(2)}` },
  { type: FieldType.ImageList, template: FieldTemplate.Left, value: pictures, minWidth: 3, minHeight: 2 },
  {
    type: FieldType.MultiText,
    value: `## Before you climb\n\n${text(5)}\n\n- Check the hook\n- Check the rope`,
  },
  {
    type: FieldType.MultiText,
    template: FieldTemplate.Warning,
    value: 'The crane path is **closed** on Mondays.',
  },
  { type: FieldType.MultiText, template: FieldTemplate.Content, value: text(1) },
  { ...links(), label: 'Our sites', template: FieldTemplate.Table },
  { ...links(), label: 'The same as links' },
  files,
  { type: FieldType.ImageList, value: pictures },
  { type: FieldType.SoundList, value: [{ title: 'The signal of the banksman', url: '/assets/signal.mp3' }] },
  {
    type: FieldType.VideoList,
    value: [{ title: 'The first lift', url: '/assets/lift.mp4', thumbUrl: pictures[1].url }],
  },
];

/**
 * Keeps each field beside its value. The identifiers are left out on purpose, as they are derived
 * from the position in this list.
 */
const answers: [field: Field, value: unknown][] = [
  [{ type: FieldType.Text, label: 'Name' }, 'North pier'],
  [
    { type: FieldType.MultiText, label: 'About' },
    'Wear a **vest**, and read the [rules](https://rules.example).',
  ],
  [{ type: FieldType.DateTime, label: 'Opened' }, '2024-03-01T08:00:00'],
  [{ type: FieldType.Phone, label: 'Site office' }, '020 7946 0101'],
  [{ type: FieldType.Email, label: 'E-mail' }, 'pier@harbour.example'],
  [{ type: FieldType.Website, label: 'Website' }, 'www.harbour.example'],
  [
    { type: FieldType.Choice, label: 'State' },
    { name: 'Open', identifier: 'open' },
  ],
  [{ type: FieldType.MultiChoice, label: 'Needs' }, ['helmet', 'vest']],
  [
    { type: FieldType.Address, label: 'Address' },
    { address1: '1 Quay Road', city: 'Aberdeen', lat: 57.14 },
  ],
  [{ type: FieldType.Link, label: 'Next site' }, sites[1]],
];
/**
 * The position becomes the identifier: Name is f0, About is f1. The spread makes a new object, so
 * the pairs themselves stay as they are.
 */
const fields = answers.map(([field], index) => ({ ...field, identifier: `f${index}` }));
/**
 * Uses the same numbering as the fields, so f0 holds 'North pier'. A pair inserted in the middle
 * renumbers the later ones on both sides, and they still match.
 */
const compound = { id: 1, ...Object.fromEntries(answers.map(([, value], index) => [`f${index}`, value])) };

@Component({
  selector: 'kv-content-exhibit',
  imports: [CollectionItem, MediaDescription, Page, View],
  template: `
    <h2>A page</h2>
    <kn-page [page]="page.value()?.page" />
    <h2>An item of a collection</h2>
    <kn-collection-item [definition]="record.value()?.definition" [compound]="record.value()?.compound" />
    <h2>Files below their label</h2>
    <kn-file-list-description [field]="files.field" [content]="files.content" />
    <h2>A view</h2>
    <kn-view [definition]="record.value()?.definition" [compound]="record.value()?.compound" />
  `,
  styleUrl: './exhibit.css',
})
export class ContentExhibit {
  private readonly display = inject(ContentDisplayService);

  /**
   * Only the definition is normalized; the content is the plain array from the same object.
   */
  protected readonly files = { field: normalizeRuntimeField(files), content: files.value };
  /**
   * Without params nothing triggers a second load, so the loader runs once for each instance.
   */
  protected readonly page = resource({ loader: () => this.display.renderPage({ fields: page }) });
  /**
   * The collection item and the view both read this resource, so the record is rendered by the
   * service once for the two.
   */
  protected readonly record = resource({
    loader: () => this.display.renderCompound({ identifier: 'site', fields }, compound),
  });
}
