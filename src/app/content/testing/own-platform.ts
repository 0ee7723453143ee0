import { FormData } from '@sdk';
import { connection } from '@sdk/testing/local-platform';

/** A platform that no other spec sees, so that everything may go wrong with it. */
export class OwnPlatform {
  private constructor(readonly url: string) {}

  static async start(): Promise<OwnPlatform> {
    const answer = await fetch(`${connection.baseUrl}/_local/platforms`, { method: 'POST' });
    return new OwnPlatform(((await answer.json()) as { url: string }).url);
  }

  /** Browsers repeat requests of their own accord: a fault lasts until the work has ended. */
  async failWhile(path: string, fault: object, work: () => Promise<unknown>): Promise<void> {
    await this.cause(path, { ...fault, times: 99 });
    try {
      await work();
    } finally {
      await fetch(`${this.url}/_local/faults`, { method: 'DELETE' });
    }
  }

  async cause(path: string, fault: object): Promise<void> {
    await fetch(`${this.url}/_local/faults`, { method: 'POST', body: JSON.stringify({ path, ...fault }) });
  }

  /** Replaces these members of the project. */
  async publish(members: object): Promise<void> {
    await fetch(`${this.url}/_local/projects/harbour`, { method: 'PATCH', body: JSON.stringify(members) });
  }

  async getIncident(id: string): Promise<FormData | undefined> {
    const answer = await fetch(`${this.url}/_local/documents/harbour/incidents`);
    return ((await answer.json()) as FormData[]).find((record) => record.id === id);
  }

  /** In bytes; nothing when the file has not arrived. */
  async getFileSize(id: string): Promise<number | undefined> {
    const answer = await fetch(`${this.url}/_local/files`);
    return ((await answer.json()) as { id: string; size: number }[]).find((file) => file.id === id)?.size;
  }
}
