/*
 * Carries chosen files to the uploader and enters them in the answer's control once they have
 * arrived. Each upload is an entry in a signal list, recognised by its AbortController, and every
 * change replaces the entry. start adds it, progress updates it, and it ends as completed, or is
 * dropped on failure or removal. Listeners hear of the steps through a subject, which end
 * completes.
 */
import { signal } from '@angular/core';
import { Subject } from 'rxjs';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { isDeviceFull } from '@library/foundation/device/device-full';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { listOf } from '@library/foundation/records/list-of';
import { FileData } from '@sdk';
import { drawThumbnail } from './draw-thumbnail';
import { MediaInputFile } from './media-input-file';
import { UploadFailures } from './upload-failures';

/** The files chosen for one answer, on their way into it and afterwards. An input only shows them. */
export class FileUploads {
  private readonly chosen = signal<readonly MediaInputFile[]>([]);

  readonly all = this.chosen.asReadonly();
  /** Every step of every upload, also its start. */
  readonly steps = new Subject<void>();

  constructor(
    /** Holds the files that have arrived. */
    private readonly answer: { readonly control: KnControl<FileData[]> },
    private readonly uploader: FileUploader,
    private readonly failures: UploadFailures,
  ) {}

  /**
   * Also true with no uploads at all; failed ones have left the list and do not hold it up.
   */
  get areCompleted(): boolean {
    return this.chosen().every(({ completed }) => completed);
  }

  async start(file: File): Promise<void> {
    const controller = new AbortController();
    const start = { file: { name: file.name }, progress: 0, completed: false, controller };
    this.chosen.update((uploads) => [...uploads, start]);
    this.steps.next();
    // Not awaited, so a slow picture does not delay the upload. If the entry is gone by then, the
    // update matches nothing.
    void drawThumbnail(file).then((thumbnail) => this.update(controller, { thumbnail }));

    let reason: string = CommonTK.UploadErrorFailedToUploadMessage;
    // A failure leaves id undefined, and so does an upload that yields no id; both are treated
    // alike below. An abort is not logged, being intended.
    const id = await this.send(file, controller).catch((error: unknown) => {
      if (isDeviceFull(error)) reason = CommonTK.DeviceFullMessage;
      if (!controller.signal.aborted) console.warn(`FileUploads failed to upload "${file.name}"`, error);
    });
    if (controller.signal.aborted) {
      // The uploader did not hear of it in time.
      if (id) this.removeStored(id);
    } else if (id) {
      const stored = { name: file.name, id };
      this.update(controller, { file: stored, progress: 1, completed: true });
      // Reads the value now and not at the start, so files that arrived in the meantime are kept.
      this.store([...listOf(this.answer.control.value), stored]);
    } else {
      this.forget(controller);
      void this.failures.tell(reason, file.name);
    }
    this.steps.next();
  }

  /** Also a file that came with the answer. */
  remove({ controller, file, completed }: MediaInputFile): void {
    if (controller) this.forget(controller);
    // An unfinished upload is not in the answer yet; aborting it is enough.
    if (completed) this.removeFromAnswer(file);
    this.steps.next();
  }

  end(): void {
    // Entries stay in the list; an upload that still gets through finds its signal aborted and has
    // its stored file removed.
    this.chosen().forEach(({ controller }) => controller?.abort());
    this.steps.complete();
  }

  protected store(files: FileData[] | null): void {
    this.answer.control.setValue(files);
  }

  private async send(file: File, controller: AbortController): Promise<string | undefined> {
    const { signal } = controller;
    const report = ({ done, total }: { done: number; total: number }) => {
      if (signal.aborted) return;
      // 5 of 20 gives 0.25; an unknown total of 0 gives 0 instead of a division by zero.
      this.update(controller, { progress: total ? done / total : 0 });
      this.steps.next();
    };
    return (await this.uploader.upload(file, report, signal)).id;
  }

  private removeFromAnswer(removed: FileData): void {
    const files = listOf(this.answer.control.value);
    // Matches by identity for files without an id, otherwise by id, as the control may hold
    // another object for the same file.
    const isRemoved = (file: FileData) => file === removed || (!!removed.id && file?.id === removed.id);
    const others = files.filter((file) => !isRemoved(file));
    // The last removal leaves null, not an empty list.
    this.store(others.length ? others : null);
    if (removed.id) this.removeStored(removed.id);
  }

  private removeStored(id: string): void {
    this.uploader
      .remove?.(id)
      .catch((error) => console.warn(`FileUploads failed to remove file ${id}`, error));
  }

  private forget(controller: AbortController): void {
    controller.abort();
    this.chosen.update((uploads) => uploads.filter((upload) => upload.controller !== controller));
  }

  private update(controller: AbortController, changes: Partial<MediaInputFile>): void {
    this.chosen.update((uploads) =>
      uploads.map((upload) => (upload.controller === controller ? { ...upload, ...changes } : upload)),
    );
  }
}
