/*
 * Edits a link in a modal, with one control each for its type, target, title and use of a viewer.
 * A given link becomes a target on opening, and saving turns the controls back into a link. The
 * type steers the rest: it decides what is searched, and an answer that arrives after the type has
 * changed is dropped. Saving reports the link only when the form is valid, and then closes the
 * modal.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AllowedFileType, ContentLinkFormData, LinkContentType, PublishedContent, isString } from '@sdk';
import { ErrorMessage } from '@library/controls/error/error-message';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { KnFormBuilder } from '@library/controls/kn-form-builder';
import { DataSearch } from '@library/data/data-search';
import { isHarmfulAddress } from '@library/display/anchor-address';
import { linkContentTypeLabel } from '@library/display/content-link-text';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { Icon } from '@library/kit/icon/icon';
import { EditorModal } from '@library/kit/modal/editor-modal';
import { Panel } from '@library/kit/panel/panel';
import { Autocomplete } from '../../autocomplete/autocomplete';
import { Checkbox } from '../../checkbox/checkbox';
import { MediaInputFile } from '../../media-list/media-input-file';
import { MediaList } from '../../media-list/media-list';
import { Select } from '../../select/select';
import { Text } from '../../text/text';
import { Url } from '../../text/url';
import { LinkTarget, LinkedContent, toLink, toTarget } from './link-target';
import { LinkableContent } from './linkable-content';

const { custom, required } = ValidatorFunctions;

export interface ContentLinkEditorData {
  value?: ContentLinkFormData | null;
  label?: string;
  /**
   * An empty list allows every type the editor knows.
   */
  allowedTypes: readonly string[];
  allowedFileTypes?: readonly AllowedFileType[];
}

/** In the order in which they are offered. */
const linkTypes = [
  LinkContentType.Attachment,
  LinkContentType.Form,
  LinkContentType.Page,
  LinkContentType.Url,
];

/** Lets the user choose what a link leads to and what it is called, and reports it. */
@Component({
  selector: 'kn-content-link-editor',
  imports: [
    Autocomplete,
    Autofocus,
    Checkbox,
    ErrorMessage,
    Icon,
    MediaList,
    Panel,
    Select,
    Text,
    TranslatePipe,
    Url,
  ],
  templateUrl: './content-link-editor.html',
  styleUrls: ['../../picker-modal.css', './content-link-editor.css'],
  host: { class: 'kn-form-card' },
})
export class ContentLinkEditor extends EditorModal<
  ContentLinkEditorData,
  void,
  ContentLinkFormData | undefined
> {
  private readonly content = new LinkableContent(inject(PublishedContent));
  private readonly text = injectText();

  protected readonly keys = { ...SharedTermsTK, ...CommonTK, ...SmartFormsTK };
  protected readonly types = LinkContentType;
  /**
   * Filtering the fixed list keeps its order, whatever the order of the allowed types; an allowed
   * type that isn't in it is not offered. The names are made while the fields are being set up, so
   * the text field has to stay above this one.
   */
  protected readonly kinds = linkTypes
    .filter((type) => !this.data.allowedTypes.length || this.data.allowedTypes.includes(type))
    .map((identifier) => ({ identifier, name: this.nameOf(identifier) }));

  protected readonly type: KnControl<LinkContentType>;
  /** Holds a `LinkTarget`. */
  protected readonly target: KnControl;
  protected readonly title: KnControl<string>;
  /**
   * Stays outside the group, so the form's validity doesn't depend on it and isChanged has to ask
   * for it separately.
   */
  protected readonly useViewer: KnControl<boolean>;
  private readonly form: KnControlGroup;

  protected readonly kind = computed(() => {
    // The result is not used, but the call makes the computed value follow the control. Without it
    // the kind could stay at an earlier type.
    this.type.revision();
    return this.type.value;
  });
  protected readonly search = new DataSearch((text, signal) => this.find(text, signal));
  protected readonly failure = signal('');
  protected readonly isUploading = signal(false);

  constructor() {
    super();
    const { value } = this.data;
    const builder = inject(KnFormBuilder);
    const isGiven = required(this.text(SharedTermsTK.ValidatorValueRequired));
    // Only a text is tested as an address; content picked from a search is an object and passes.
    // An empty target passes here too and is caught by the other rule.
    const isHarmless = custom(
      (target) => !isString(target) || !isHarmfulAddress(target),
      this.text(SharedTermsTK.ValidatorInvalidWebsite),
    );
    this.type = builder.control(value?.type, isGiven);
    this.target = builder.control(value && toTarget(value), [isGiven, isHarmless]);
    this.title = builder.control(value?.label, isGiven);
    this.useViewer = builder.control(value?.useViewer);
    this.form = builder.group({ type: this.type, target: this.target, title: this.title });
    // Not waited for: the form is usable at once and the name follows. The method catches its own
    // errors, so none goes unhandled.
    if (value) void this.nameTarget(value);
  }

  protected get isChanged(): boolean {
    return this.form.dirty || this.useViewer.dirty;
  }

  /**
   * A type without a label is shown by its identifier.
   */
  protected nameOf(type: LinkContentType): string {
    return linkContentTypeLabel(type, this.text) ?? type;
  }

  /** Another type of link leads elsewhere. */
  protected startAnew(): void {
    this.failure.set('');
    this.isUploading.set(false);
    // Takes back the mark of a refused save, so that the fields emptied next don't count as
    // submitted already.
    this.form.setSubmitted(false);
    this.target.reset();
    // The reset also makes the title pristine again, so the next target may suggest one. The type
    // is left out, as the user has just chosen it.
    this.title.reset();
  }

  /** A title that the user has typed stays. */
  protected suggestTitle(name?: string): void {
    // Setting the value by code leaves the title pristine, so a later suggestion may replace this
    // one until the user types.
    if (name && this.title.pristine) this.title.setValue(name);
  }

  protected follow(files: readonly MediaInputFile[]): void {
    // One unfinished file is enough: with two of three completed this is true. An empty list gives
    // false.
    this.isUploading.set(files.some(({ completed }) => !completed));
  }

  protected save(): void {
    // Marks the form as submitted and leaves the modal open, with nothing reported.
    if (this.form.invalid) return this.form.setSubmitted();
    // Type and title are required in the group, so both are there once it is valid. A viewer
    // choice of null becomes undefined.
    const [type, label, useViewer] = [this.type.value!, this.title.value!, this.useViewer.value ?? undefined];
    this.report(toLink({ type, label, useViewer }, this.target.value as LinkTarget));
  }

  protected report(link?: ContentLinkFormData): void {
    // The modal closes without a result, so the link travels by this update, which has to come
    // first. Called without a link, the method passes on undefined.
    this.runtime.update(link);
    this.runtime.close();
  }

  private async find(text: string, signal: AbortSignal): Promise<LinkedContent[] | undefined> {
    // Remembered before the wait, because the user may choose another type before the answer
    // comes.
    const type = this.type.value!;
    const isOutdated = () => signal.aborted || type !== this.type.value;
    try {
      const found = await this.content.find(type, text);
      // Undefined tells a dropped answer from an empty list, which means that nothing was found.
      if (isOutdated()) return undefined;
      // A search that succeeds takes away the message of an earlier one that failed.
      this.failure.set('');
      return found;
    } catch (error) {
      // The failure of an outdated search must not put its message under the type chosen since.
      if (!isOutdated())
        this.failure.set(this.text(CommonTK.ContentLinkErrorLoad, { type: this.nameOf(type) }));
      // Thrown on even when outdated, so the caller learns that the search has failed and doesn't
      // take it for an empty result.
      throw error;
    }
  }

  private async nameTarget({ type, id }: ContentLinkFormData): Promise<void> {
    // If the control holds something else once the name arrives, the late name is dropped and
    // doesn't write over the newer choice.
    const shown = this.target.value;
    try {
      const name = await this.content.getName(type, id);
      // The user may have been quicker.
      if (name && this.target.value === shown)
        this.target.setValue({ identifier: id, name }, { emitEvent: false });
    } catch (error) {
      // A failed look-up leaves the target as it was shown, and the user can go on editing.
      console.warn('ContentLinkEditor.nameTarget', error);
    }
  }
}
