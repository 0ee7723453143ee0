import type { Client } from './client';
import type { PlatformRequest } from './request-options';

type Verb = 'get' | 'post' | 'put' | 'patch' | 'delete';

/** The client as the resource clients see it: each of their requests says what counts as its answer. */
export interface StrictClient extends Omit<Client, Verb | 'send'> {
  get<T>(url: string, options: PlatformRequest): Promise<T>;
  post<T>(url: string, options: PlatformRequest): Promise<T>;
  put<T>(url: string, body: unknown, options: PlatformRequest): Promise<T>;
  patch<T>(url: string, body: unknown, options: PlatformRequest): Promise<T>;
  delete<T>(url: string, options: PlatformRequest): Promise<T>;
}
