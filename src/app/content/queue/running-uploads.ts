import { Service, inject, signal } from '@angular/core';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { DOMExceptionAbortErrorName, UploadProgress } from '@sdk';

/** One submission on its way to the platform. */
export class RunningUpload {
  private readonly controller = new AbortController();
  readonly signal = this.controller.signal;
  private readonly reported = signal<UploadProgress>({ done: 0, total: 1 });
  readonly progress = this.reported.asReadonly();

  report(progress: UploadProgress): void {
    this.reported.set(progress);
  }

  cancel(): void {
    this.controller.abort(new DOMException('Upload aborted', DOMExceptionAbortErrorName));
  }
}

/** The uploads of this window by submission, whichever screen began them; a sign-out ends them all. */
@Service()
export class RunningUploads {
  private readonly editedData = inject(EditedDataService);
  private readonly uploads = signal<ReadonlyMap<string, RunningUpload>>(new Map());

  constructor() {
    inject(Authentication).logouts.subscribe(() => this.uploads().forEach((upload) => upload.cancel()));
  }

  get any(): boolean {
    return this.uploads().size > 0;
  }

  get(dataId: string): RunningUpload | undefined {
    return this.uploads().get(dataId);
  }

  /** Fails at once when the upload is cancelled, also while it waits for another window. */
  async run<T>(dataId: string, work: (upload: RunningUpload) => Promise<T>): Promise<T> {
    const upload = new RunningUpload();
    this.uploads.update((uploads) => new Map(uploads).set(dataId, upload));
    try {
      return await this.editedData.follow(Promise.race([work(upload), endOf(upload.signal)]));
    } finally {
      if (this.get(dataId) === upload) {
        this.uploads.update((uploads) => new Map([...uploads].filter(([id]) => id !== dataId)));
      }
    }
  }
}

function endOf(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
}
