/*
 * Shows stored files and running uploads as one list of rows and lets the user add or remove them.
 * A chosen file is checked first, then goes to the uploads, whose steps are passed on as progress;
 * refusals are gathered by the failures service. The rows are derived from the control's value and
 * the uploads, so neither is copied here. The uploads come from an input or are made on init, and
 * have to be there before the rows are first read.
 */
import { PercentPipe } from '@angular/common';
import {
  Component,
  DestroyRef,
  OnInit,
  booleanAttribute,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { AttachmentLink } from '@library/kit/attachment-link/attachment-link';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { listOf } from '@library/foundation/records/list-of';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { AllowedFileType, FileData, isDictionary } from '@sdk';
import { CameraCapture } from '../camera-capture/camera-capture';
import { FileInput } from '../file-input/file-input';
import { LabelledInput } from '../labelled-input';
import { FileUploads } from './file-uploads';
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
export class MediaList extends LabelledInput<FileData[]> implements OnInit {
  readonly fileType = input<string>();
  readonly fileTypeLabel = input<string>();
  /**
   * Null or nothing means no limit.
   */
  readonly maxLength = input<number | null>();
  readonly cameraRequired = input(false, { transform: booleanAttribute });
  /**
   * Without it files of every type are taken; an empty list refuses them all.
   */
  readonly allowedFileTypes = input<readonly AllowedFileType[]>();
  /** The classes of the areas to tap. */
  readonly cssClass = input<string | string[]>('');

  /**
   * Tells of every step of every upload, also of its start: until all files are completed, some are in no value.
   * It fires often: listen in code.
   */
  readonly progressChange = output<readonly MediaInputFile[]>();

  /** Of a form's field, which has them without an input, too. Others end with their input. */
  readonly uploads = input<FileUploads>();

  readonly focused = signal(false);

  private readonly failures = inject(UploadFailures);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Set on init, because the input it depends on has no value yet in the constructor.
   */
  private shownUploads!: FileUploads;

  protected readonly files = computed(() => toRows(this.stored, this.shownUploads.all()));
  protected readonly icon = computed(() => (this.fileType() === IMAGE_FILE_TYPE ? 'imageList' : 'file'));
  protected readonly keys = SharedTermsTK;

  ngOnInit(): void {
    this.shownUploads = this.uploads() ?? this.startOwn();
    // The rows are computed anew at each step, so a listener gets stored files and uploads
    // together, not just the file that moved.
    this.shownUploads.steps
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.progressChange.emit(this.files()));
  }

  /** Earlier versions left empty items in some lists. */
  private get stored(): FileData[] {
    return listOf(this.value).filter((file) => isDictionary(file));
  }

  /**
   * Files on their way count too: with a limit of 3, two stored files and one upload close the
   * list.
   */
  protected get canAdd(): boolean {
    return !this.disabled && this.files().length < (this.maxLength() ?? Infinity);
  }

  /**
   * Marks the control dirty before anything has arrived, since the value alone would not show that
   * an upload is running.
   */
  protected add(chosen: readonly File[] = []): void {
    this.control.markAsDirty();
    for (const file of chosen) {
      // The type and size come before the limit, so a refused file takes no place. The limit is
      // then asked anew for each file, as the one before may have filled the list.
      const refusal = findRefusal(file, this.allowedFileTypes());
      if (refusal) void this.failures.tell(refusal, file.name);
      else if (this.canAdd) void this.shownUploads.start(file);
      else void this.failures.tell(CommonTK.UploadErrorTooManyFilesMessage, file.name);
    }
  }

  /** What stands in the form may be nowhere else. */
  protected async remove(file: MediaInputFile): Promise<void> {
    // A file on its way is dropped without a question. A dialog closed with no answer counts as a
    // no, and the control then stays as clean as it was.
    if (file.completed && !(await this.confirmRemoval(file.file.name))) return;
    this.control.markAsDirty();
    this.shownUploads.remove(file);
  }

  private confirmRemoval(name = ''): Promise<boolean | undefined> {
    const confirmLabel = this.text(SharedTermsTK.ActionRemove);
    return this.modals.openConfirm({ title: `${confirmLabel} ${name}`, confirmLabel, isDestructive: true });
  }

  private startOwn(): FileUploads {
    // The uploader is looked up here and not in a field, so a list that is given its uploads does
    // without a provider for it. By this time inject() could no longer be called.
    const uploads = new FileUploads(this, this.injector.get(FileUploader), this.failures);
    this.destroyRef.onDestroy(() => uploads.end());
    return uploads;
  }
}
