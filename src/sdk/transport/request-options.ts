import type { AnswerRule } from '../requests/answers';

export interface RequestOptions {
  /** Sent as JSON, unless the request is multipart. */
  body?: unknown;
  params?: Record<string, unknown>;
  /** Ready query text; it gives way to `params`. */
  query?: string;
  headers?: HeadersInit;
  signal?: AbortSignal;
  /** Milliseconds before a request is given up in which nothing moves; for what takes the platform long. */
  patience?: number;
  /** May go without an access token. */
  anonymous?: boolean;
  analytics?: Record<string, unknown>;
  /** Keeps the request from the client's `start` and `end`. */
  skipExecutionEmit?: boolean;
  multipart?: boolean;
  /** One of `answers`, or a stricter rule. Without one any JSON counts. */
  isAnswer?: AnswerRule;
}

export type PlatformRequest = RequestOptions & Required<Pick<RequestOptions, 'isAnswer'>>;

export interface UploadProgress {
  done: number;
  total: number;
}

export interface UploadOptions {
  id?: string;
  onProgress?: (progress: UploadProgress) => void;
  signal?: AbortSignal;
  /** Milliseconds without progress. Else what may still lie in the device has its time, too. */
  patience?: number;
}

export interface UploadResult extends UploadProgress {
  /** The stored file's identifier. */
  id: string;
}
