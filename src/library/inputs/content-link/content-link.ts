/*
 * Shows the chosen link as text and has it edited in a large dialog. `open` hands the dialog the
 * present value and settings; each update it sends back passes through `write` into the control,
 * from which `shown` is derived again. `focused` is set for as long as the dialog is open and also
 * keeps a second one from opening.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AllowedFileType, ContentLinkFormData, DataType } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplay } from '@library/display/components/data-display';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { LabelledInput } from '../labelled-input';
import { ContentLinkEditor } from './content-link-editor/content-link-editor';

/** A link to a form, a page, a file or a web address. Files go where the page's `FileUploader` sends them. */
@Component({
  selector: 'kn-content-link',
  imports: [DataDisplay, ErrorLine, TranslatePipe],
  templateUrl: './content-link.html',
  styleUrl: '../chosen-value.css',
  providers: [provideValueAccessor(() => ContentLink)],
})
export class ContentLink extends LabelledInput<ContentLinkFormData> {
  /** Of `LinkContentType`; all, where it names none. */
  readonly allowedTypes = input<readonly string[]>([]);
  readonly allowedFileTypes = input<readonly AllowedFileType[]>();

  /** While the editor is open. */
  readonly focused = signal(false);
  protected readonly keys = SharedTermsTK;
  /**
   * Uses `display`, which is declared further down. That works because a computed runs only when
   * it is first read, after all fields are set.
   */
  protected readonly shown = computed(() =>
    this.display.displayAsDataDisplayValue(this.value, { type: DataType.Link }),
  );

  private readonly display = inject(DataDisplayService);
  private readonly modals = inject(ModalService);

  protected async open(): Promise<void> {
    if (this.disabled || this.focused()) return;
    this.focused.set(true);
    // Read once at opening: later changes to these inputs don't reach a dialog that is already
    // open.
    const [value, label] = [this.value, this.label()];
    const [allowedTypes, allowedFileTypes] = [this.allowedTypes(), this.allowedFileTypes()];
    await this.modals.openLarge(
      ContentLinkEditor,
      { value, label, allowedTypes, allowedFileTypes },
      { update: (link) => this.write(link) },
      [],
      this.injector,
    );
    this.focused.set(false);
  }

  /**
   * Also takes undefined, which removes the link. The control is marked first, so whoever hears of
   * the new value finds it dirty and touched already.
   */
  private write(link: ContentLinkFormData | undefined): void {
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(link);
  }
}
