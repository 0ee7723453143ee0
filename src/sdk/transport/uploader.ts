/*
 * Posts one file as a multipart form and returns its identifier with the last progress. The
 * transfer is wrapped in a promise, and its outcome is turned into a `Response`, so that the check
 * used for `fetch` judges it too. Only then is the identifier read from the body. Nothing is kept
 * between uploads, and patience is left to the caller, who ends a transfer through `signal`.
 */
import { HeaderKeys } from '../api/header-keys';
import { DOMExceptionAbortErrorName } from '../errors/ensure-error';
import { isDictionary } from '../guards';
import { mergeHeaders } from '../requests/headers';
import { checkResponse, createForeignAnswerError } from '../requests/response';
import { sourceLanguage } from './client-headers';
import type { UploadOptions, UploadProgress, UploadResult } from './request-options';

export interface UploadRequest extends UploadOptions {
  file: File;
  url: string;
  accessToken?: string | null;
  appId?: string;
}

interface Exchange {
  transfer: XMLHttpRequest;
  progress: UploadProgress;
}

/** Sends one file; `fetch` reports no progress of what it sends. */
export class Uploader {
  async upload(request: UploadRequest): Promise<UploadResult> {
    const { transfer, progress } = await exchange(request);
    const response = await checkResponse(toResponse(transfer));
    // A body that is no JSON ends like one without an identifier: as a foreign answer.
    const id = readId(await response.json().catch(() => undefined));
    if (!id) throw createForeignAnswerError();
    return { ...progress, id };
  }
}

function exchange({
  file,
  url,
  id,
  onProgress,
  signal,
  accessToken,
  appId,
}: UploadRequest): Promise<Exchange> {
  return new Promise((resolve, reject) => {
    const transfer = new XMLHttpRequest();
    const abort = () => {
      // No handler listens for the transfer's own abort event, so without this the promise would
      // never settle.
      reject(new DOMException('Upload aborted', DOMExceptionAbortErrorName));
      transfer.abort();
    };
    // A signal that is already aborted fires no more event; leaving here keeps the request from
    // being opened.
    if (signal?.aborted) return abort();
    signal?.addEventListener('abort', abort);

    // Stands in when the transfer ends without a progress event.
    let progress: UploadProgress = { done: file.size, total: file.size };
    transfer.upload.onprogress = ({ loaded, total }) => {
      progress = { done: loaded, total };
      onProgress?.(progress);
    };
    // Fires for any HTTP status, 409 and 502 included.
    transfer.onload = () => resolve({ transfer, progress });
    transfer.onerror = reject;
    // Follows success, failure and abort alike, so a signal that lives on does not hold finished
    // transfers.
    transfer.onloadend = () => signal?.removeEventListener('abort', abort);

    // Headers can be set only once the request is open. The browser adds the multipart content
    // type with its boundary itself.
    transfer.open('POST', url);
    transfer.setRequestHeader(HeaderKeys.AcceptLanguage, sourceLanguage);
    if (accessToken) transfer.setRequestHeader(HeaderKeys.Authorization, `Bearer ${accessToken}`);
    if (appId) transfer.setRequestHeader(HeaderKeys.XKorvaneApp, appId);
    const form = new FormData();
    form.append(id ? `file-${id}` : 'file', file, file.name);
    transfer.send(form);
  });
}

function toResponse(transfer: XMLHttpRequest): Response {
  const contentType = transfer.getResponseHeader(HeaderKeys.ContentType);
  // An empty text becomes null, as a `Response` with a status such as 204 refuses any body, even
  // an empty one.
  return new Response(transfer.responseText || null, {
    status: transfer.status,
    headers: mergeHeaders({ [HeaderKeys.ContentType]: contentType }),
  });
}

/** The platform answers with the stored file or a list of them; a gateway may answer with anything. */
function readId(answer: unknown): string | undefined {
  const file: unknown = Array.isArray(answer) ? answer[0] : answer;
  return isDictionary(file) ? (file['id'] as string | undefined) : undefined;
}
