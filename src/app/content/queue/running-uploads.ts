import { Service, inject, signal } from '@angular/core';
import { Authentication } from '@app/core/session/auth-service';
import { DOMExceptionAbortErrorName, UploadProgress } from '@sdk';
import { Transfer } from './transfer';

/** One submission on its way to the platform. */
export class RunningUpload extends Transfer {
  private readonly reported = signal<UploadProgress>({ done: 0, total: 1 });
  readonly progress = this.reported.asReadonly();

  report(progress: UploadProgress): void {
    this.reported.set(progress);
    this.renew();
  }

  cancel(): void {
    this.abort(new DOMException('Upload aborted', DOMExceptionAbortErrorName));
  }
}

/** The uploads of this window by submission, whichever screen began them; a sign-out ends them all. */
@Service()
export class RunningUploads {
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

  /** Fails at once when the upload is given up, also where the work has to go on to its end. */
  async run<T>(dataId: string, work: (upload: RunningUpload) => Promise<T>): Promise<T> {
    const upload = new RunningUpload();
    this.uploads.update((uploads) => new Map(uploads).set(dataId, upload));
    upload.renew();
    try {
      return await Promise.race([work(upload), endOf(upload.signal)]);
    } finally {
      upload.end();
      if (this.get(dataId) === upload) {
        this.uploads.update((uploads) => new Map([...uploads].filter(([id]) => id !== dataId)));
      }
    }
  }
}

function endOf(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
}
