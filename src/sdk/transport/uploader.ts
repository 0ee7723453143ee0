import { HeaderKeys } from '../api/header-keys';
import { DOMExceptionAbortErrorName, getKnRequestErrorByStatusCode } from '../errors/ensure-error';
import { isDictionary, isString } from '../guards';
import { sourceLanguage } from './client-headers';
import type { UploadOptions, UploadProgress, UploadResult } from './request-options';

export interface UploadRequest extends UploadOptions {
  file: File;
  url: string;
  accessToken?: string | null;
  appId?: string;
}

interface Answer {
  status: number;
  body: unknown;
  progress: UploadProgress;
}

/** Sends one file; `fetch` reports no progress of what it sends. */
export class Uploader {
  async upload(request: UploadRequest): Promise<UploadResult> {
    const { status, body, progress } = await exchange(request);
    const id = status >= 200 && status < 300 ? readId(body) : undefined;
    if (!id) throw getKnRequestErrorByStatusCode(status);
    return { ...progress, id };
  }
}

function exchange({ file, url, id, onProgress, signal, accessToken, appId }: UploadRequest): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const transfer = new XMLHttpRequest();
    const abort = () => {
      reject(new DOMException('Upload aborted', DOMExceptionAbortErrorName));
      transfer.abort();
    };
    if (signal?.aborted) return abort();
    signal?.addEventListener('abort', abort);

    let progress: UploadProgress = { done: file.size, total: file.size };
    transfer.upload.onprogress = ({ loaded, total }) => {
      progress = { done: loaded, total };
      onProgress?.(progress);
    };
    transfer.onload = () => resolve({ status: transfer.status, body: transfer.response, progress });
    transfer.onerror = reject;
    transfer.onloadend = () => signal?.removeEventListener('abort', abort);

    transfer.open('POST', url);
    transfer.responseType = 'json';
    transfer.setRequestHeader(HeaderKeys.AcceptLanguage, sourceLanguage);
    if (accessToken) transfer.setRequestHeader(HeaderKeys.Authorization, `Bearer ${accessToken}`);
    if (appId) transfer.setRequestHeader(HeaderKeys.XKorvaneApp, appId);
    const form = new FormData();
    form.append(id ? `file-${id}` : 'file', file, file.name);
    transfer.send(form);
  });
}

/** The platform answers with the stored file or a list of them; a gateway may answer with anything. */
function readId(body: unknown): string | undefined {
  const answer = isString(body) ? parseJson(body) : body;
  const file: unknown = Array.isArray(answer) ? answer[0] : answer;
  return isDictionary(file) ? (file['id'] as string | undefined) : undefined;
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
