import { withPatience } from './patience';
import type { UploadProgress, UploadResult } from './request-options';
import { Uploader, type UploadRequest } from './uploader';

/** The uploads of one client. They share the line: while one of them moves, none is given up. */
export class UploadLine {
  /** How much each has sent, by what renews the patience with it. */
  private readonly running = new Map<() => void, number>();

  upload(request: UploadRequest): Promise<UploadResult> {
    const { running } = this;
    return withPatience(async (signal, renew) => {
      const waitOn = () => renew(request.patience ? [] : running.values());
      const onProgress = (progress: UploadProgress) => {
        running.set(waitOn, progress.done);
        running.forEach((_, waitOnOne) => waitOnOne());
        request.onProgress?.(progress);
      };
      running.set(waitOn, 0);
      waitOn();
      try {
        return await new Uploader().upload({ ...request, signal, onProgress });
      } finally {
        running.delete(waitOn);
      }
    }, request);
  }
}
