/*
 * Shows media lists, file inputs and a camera capture on top of a simulated upload. The component
 * provides its own FileUploader, so whatever it renders that injects this token gets the
 * simulation, which never reads or sends the file.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { CameraCapture } from '@library/inputs/camera-capture/camera-capture';
import { FileInput } from '@library/inputs/file-input/file-input';
import { IMAGE_FILE_TYPE, IMAGE_FILE_TYPE_LABEL, MediaList } from '@library/inputs/media-list/media-list';

/**
 * The wait cannot be cut short, so an abort is noticed only once it has ended.
 */
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Takes some seconds for each file, and fails with those that are called so. */
const uploader: FileUploader = {
  // Forty steps of 100 to 200 milliseconds make an upload last about four to eight seconds.
  async upload(file, onProgress, signal) {
    for (let done = 0; done < 40; done++) {
      await wait(100 + Math.random() * 100);
      // Tested before the failure below, so an aborted upload does not report a lost connection.
      // AbortError is the name that fetch uses too.
      if (signal?.aborted) throw new DOMException('Upload aborted', 'AbortError');
      // The first step to fail is 21, after progress has reached 20 of 40. The test ignores case
      // and looks anywhere in the name, so Failure.png fails.
      if (done > 20 && /fail/i.test(file.name)) throw new Error('The connection was lost');
      onProgress?.({ done, total: 40 });
    }
    // Browsers offer randomUUID only in a secure context, such as HTTPS or localhost.
    return { id: crypto.randomUUID() };
  },
};

@Component({
  selector: 'kv-files-exhibit',
  imports: [CameraCapture, FileInput, MediaList],
  template: `
    <div class="columns">
      <kn-media-list
        label="Photos"
        [fileType]="imageType"
        [fileTypeLabel]="imageLabel"
        [maxLength]="12"
        cameraRequired
      />
      <kn-media-list label="Filled" [value]="files" />
      <kn-media-list label="Wrong" [control]="wrong" />
      <kn-media-list label="Full" [value]="files" [maxLength]="2" />
      <kn-media-list label="Disabled" [value]="files" disabled="true" />
      <kn-media-list class="table-cell" cssClass="table-cell" label="Table cell" [value]="files" />
      <kn-media-list class="warning" label="Warning" />
      <kn-file label="A file" type=".csv" />
      <kn-file label="Disabled" typeLabel="audio" disabled="true" />
      <kn-camera-capture label="Camera" />
    </div>
    <kn-media-list class="inline" label="Inline" [value]="files" />
  `,
  styleUrl: './exhibit.css',
  providers: [{ provide: FileUploader, useValue: uploader }],
})
export class FilesExhibit {
  protected readonly imageType = IMAGE_FILE_TYPE;
  protected readonly imageLabel = IMAGE_FILE_TYPE_LABEL;
  /**
   * There are two files, which puts the list with a maxLength of 2 at its limit.
   */
  protected readonly files = [
    { id: '1', name: 'north-harbour-quay-4-inspection-of-the-fenders-2024-03-30.pdf' },
    { id: '2', name: 'Plan.pdf' },
  ];
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    this.wrong.markAsTouched();
  }
}
