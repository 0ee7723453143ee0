/*
 * Makes the files chosen on the device the value of a form control. FileSource reads the file
 * field and passes a list that is never empty to take, which writes and reports it; the other
 * members supply what that base class leaves abstract.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { FileSource } from '../file-source';

const texts: Record<string, string> = {
  image: CommonTK.UploadImageLabel,
  video: CommonTK.UploadVideoLabel,
  audio: CommonTK.UploadAudioLabel,
};

/** Files of the device; its value is what was chosen last. */
@Component({
  selector: 'kn-file',
  imports: [Icon, TranslatePipe],
  templateUrl: '../file-source.html',
  styleUrl: '../file-source.css',
  providers: [provideValueAccessor(() => FileInput)],
})
export class FileInput extends FileSource {
  /** What the chooser offers, such as "image/*". */
  readonly type = input<string>();
  /** What the files are called: "image", "video" or "audio". */
  readonly typeLabel = input<string>();
  readonly multiple = input(false, { transform: booleanAttribute });

  protected readonly icon = 'upload';
  protected readonly capture = null;

  protected get text(): string {
    // An absent or unlisted name falls back to the general text: "image" gives UploadImageLabel,
    // "document" gives UploadFileLabel.
    return texts[this.typeLabel() ?? ''] ?? CommonTK.UploadFileLabel;
  }

  protected get accept(): string {
    return this.type() ?? '';
  }

  protected get severalAllowed(): boolean {
    return this.multiple();
  }

  protected take(files: File[]): void {
    this.control.markAsDirty();
    this.control.setValue(files);
    // Emitted by hand because valueEmitPredicate answers false, and after setValue, so that a
    // listener finds the new files in the control.
    this.valueChange.emit(files);
  }
}
