/*
 * Connects the library's link input to the field and restricts it to the types in visibleFields
 * and to the file types that the form settings load.
 */
import { Component, inject, resource } from '@angular/core';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { ContentLink } from '@library/inputs/content-link/content-link';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** A link. Its file goes where the form's files go. */
@Component({
  selector: 'kn-content-link-input',
  imports: [ContentLink, FieldInputConnection, LabelNotes],
  template: `
    <kn-content-link
      [knFieldInput]="this"
      [label]="field.label"
      [placeholder]="field.placeholder"
      [allowedTypes]="field.visibleFields"
      [allowedFileTypes]="fileTypes.value()"
    >
      <kn-label-notes [field]="this" />
    </kn-content-link>
  `,
})
export class ContentLinkInput extends FieldInput {
  private readonly settings = inject(FormSettings);
  /** Any, until they are known. */
  protected readonly fileTypes = resource({
    // Settings without this method give undefined, the same value as while loading, so the input
    // sees no difference between the two.
    loader: async () => this.settings.getAllowedFileTypes?.(),
  });
}
