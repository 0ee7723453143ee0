import { inject } from 'vitest';
import { MemoryTokenStorage } from '../auth/memory-token-storage';
import type { FormData } from '../models/form-data';
import { answers } from '../requests/answers';
import { Client } from '../transport/client';
import type { ConnectionOptions } from '../transport/connection-options';
import type { Interceptor } from '../transport/interceptor';

/** Specs run side by side in several pages: each page has a platform of its own, so that no fault strays. */
const answer = await fetch(`${inject('platformUrl')}/_local/platforms`, { method: 'POST' });
const { url } = (await answer.json()) as { url: string };

export const connection: ConnectionOptions = {
  baseUrl: url,
  appId: 'com.korvane.veldra.development',
  appSecret: 'ZGV2ZWxvcG1lbnQtb25seS1ub3QtYS1zZWNyZXQtZGV2ZWxvcG1lbnQtb25seS1ub3QtYS1zZWNyZXQtMDAwMQ',
  appVersion: '2.4.5',
  platform: 'web',
};

/** For requests whose answer is beside the point. */
export const anyAnswer = { isAnswer: answers.none };

export const project = { projectId: 'harbour', preview: false };

/** A client of a signed-in user; further clients on its storage are further tabs. */
export async function signIn(username = 'admin', interceptor?: Interceptor) {
  const storage = new MemoryTokenStorage();
  const client = new Client(connection, storage, interceptor);
  await client.authenticateWithPassword({ username, password: 'veldra-demo-1' });
  return { client, storage };
}

/** A draft with these answers to "All kinds of answers", or the stored one changed by them. */
export function draftSample(answers: Partial<FormData>, stored?: FormData): FormData {
  return {
    ...stored,
    ...answers,
    _definitionIdentifier: 'every-field',
    _definitionVersion: 1,
    _state: 'Sent',
    _action: 'Keep',
    _history: [{ state: stored?._state ?? 'Start', action: 'Keep' }, ...(stored?._history ?? [])],
  };
}

/** Makes something go wrong with the platform's next calls to `path`. */
export async function causeFault(path: string, fault: object): Promise<void> {
  await fetch(`${connection.baseUrl}/_local/faults`, {
    method: 'POST',
    body: JSON.stringify({ path, ...fault }),
  });
}

/** From now on all goes well, also for the calls that are held up. */
export async function endFaults(): Promise<void> {
  await fetch(`${connection.baseUrl}/_local/faults`, { method: 'DELETE' });
}

/** The fault that a gateway, a web filter or a hotel's login page answers in place of the platform. */
export const webPage = (status = 200) => ({
  status,
  contentType: 'text/html; charset=utf-8',
  body: '<!doctype html><title>Welcome to our network</title>',
});

/** Takes away what other specs of the page have stored; everybody is signed out. */
export async function resetPlatform(): Promise<void> {
  await fetch(`${connection.baseUrl}/_local/reset`, { method: 'POST' });
}
