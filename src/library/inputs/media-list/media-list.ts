import { PercentPipe } from '@angular/common';
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { AttachmentLink } from '@library/kit/attachment-link/attachment-link';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { listOf } from '@library/foundation/records/list-of';
import { Icon } from '@library/kit/icon/icon';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { AllowedFileType, FileData } from '@sdk';
import { CameraCapture } from '../camera-capture/camera-capture';
import { FileInput } from '../file-input/file-input';
import { LabelledInput } from '../labelled-input';
import { drawThumbnail } from './draw-thumbnail';
import { findRefusal } from './find-refusal';
import { MediaInputFile, toRows } from './media-input-file';
import { UploadFailures } from './upload-failures';

export const IMAGE_FILE_TYPE = 'image/*';
export const IMAGE_FILE_TYPE_LABEL = 'image';

/** Uploads files as soon as they are chosen; its value lists those that have arrived. */
@Component({
  selector: 'kn-media-list',
  imports: [AttachmentLink, CameraCapture, ErrorLine, FileInput, Icon, PercentPipe, Progress, TranslatePipe],
  templateUrl: './media-list.html',
  styleUrl: './media-list.css',
  providers: [provideValueAccessor(() => MediaList)],
})
export class MediaList extends LabelledInput<FileData[]> {
  readonly fileType = input<string>();
  readonly fileTypeLabel = input<string>();
  readonly maxLength = input<number | null>();
  readonly cameraRequired = input(false, { transform: booleanAttribute });
  readonly allowedFileTypes = input<readonly AllowedFileType[]>();
  /** The classes of the areas to tap. */
  readonly cssClass = input<string | string[]>('');

  /**
   * Tells of every step of every upload, also of its start: until all files are completed, some are in no value.
   * It fires often: listen in code.
   */
  readonly progressChange = output<readonly MediaInputFile[]>();

  readonly focused = signal(false);

  private readonly uploader = inject(FileUploader);
  private readonly failures = inject(UploadFailures);
  private readonly destroyRef = inject(DestroyRef);
  /** What was chosen here, also after it has arrived. */
  private readonly uploads = signal<readonly MediaInputFile[]>([]);

  protected readonly files = computed(() => toRows(listOf(this.value), this.uploads()));
  protected readonly icon = computed(() => (this.fileType() === IMAGE_FILE_TYPE ? 'imageList' : 'file'));
  protected readonly keys = SharedTermsTK;

  constructor() {
    super();
    this.destroyRef.onDestroy(() => this.uploads().forEach(({ controller }) => controller?.abort()));
  }

  protected get canAdd(): boolean {
    return !this.disabled && this.files().length < (this.maxLength() ?? Infinity);
  }

  protected add(chosen: readonly File[] = []): void {
    this.control.markAsDirty();
    for (const file of chosen) {
      const refusal = findRefusal(file, this.allowedFileTypes());
      if (refusal) void this.failures.tell(refusal, file.name);
      else if (this.canAdd) void this.upload(file);
      else void this.failures.tell(CommonTK.UploadErrorTooManyFilesMessage, file.name);
    }
  }

  protected remove({ controller, file, completed }: MediaInputFile): void {
    this.control.markAsDirty();
    if (controller) this.forget(controller);
    if (completed) this.removeFromValue(file);
    this.announce();
  }

  private async upload(file: File): Promise<void> {
    const controller = new AbortController();
    const start = { file: { name: file.name }, progress: 0, completed: false, controller };
    this.uploads.update((uploads) => [...uploads, start]);
    this.announce();
    void drawThumbnail(file).then((thumbnail) => this.update(controller, { thumbnail }));

    const id = await this.send(file, controller);
    if (controller.signal.aborted) {
      // The uploader did not hear of it in time.
      if (id) this.removeStored(id);
    } else if (id) {
      this.complete(controller, { name: file.name, id });
    } else {
      this.forget(controller);
      void this.failures.tell(CommonTK.UploadErrorFailedToUploadMessage, file.name);
    }
    this.announce();
  }

  /** Answers nothing when it failed. */
  private async send(file: File, controller: AbortController): Promise<string | undefined> {
    const { signal } = controller;
    try {
      const report = ({ done, total }: { done: number; total: number }) => {
        if (signal.aborted) return;
        this.update(controller, { progress: total ? done / total : 0 });
        this.announce();
      };
      return (await this.uploader.upload(file, report, signal)).id;
    } catch (error) {
      if (!signal.aborted) console.warn(`MediaList failed to upload "${file.name}"`, error);
      return undefined;
    }
  }

  private complete(controller: AbortController, file: FileData): void {
    this.update(controller, { file, progress: 1, completed: true });
    this.control.setValue([...listOf(this.control.value), file]);
  }

  private removeFromValue(removed: FileData): void {
    const files = listOf(this.control.value);
    const isRemoved = (file: FileData) => file === removed || (!!file.id && file.id === removed.id);
    const others = files.filter((file) => !isRemoved(file));
    this.control.setValue(others.length ? others : null);
    if (removed.id) this.removeStored(removed.id);
  }

  private removeStored(id: string): void {
    this.uploader.remove?.(id).catch((error) => console.warn(`MediaList failed to remove file ${id}`, error));
  }

  private forget(controller: AbortController): void {
    controller.abort();
    this.uploads.update((uploads) => uploads.filter((upload) => upload.controller !== controller));
  }

  private update(controller: AbortController, changes: Partial<MediaInputFile>): void {
    this.uploads.update((uploads) =>
      uploads.map((upload) => (upload.controller === controller ? { ...upload, ...changes } : upload)),
    );
  }

  private announce(): void {
    if (!this.destroyRef.destroyed) this.progressChange.emit(this.files());
  }
}
