/*
 * Invents words and keys, mixes them into texts and feeds these to the index writer one by one.
 * Each text written yields one step of progress, so whoever subscribes can follow the work to its
 * end. The entries are made when run is called, the writing starts on subscription.
 */
import { generateUUID } from '@sdk';
import { Observable, concatMap, from, tap } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import type { PostUpdateHook } from '../offline/post-update-hook';
import { Part } from '../offline/update-progress';
import { ContentIndexWriter } from './content-index-writer';

interface Entry {
  key: string;
  text: string;
}

const entryCount = 50;
const keyCount = 100;
const wordCount = 2000;
/**
 * Counted in words, while the next limit counts letters.
 */
const longestText = 49;
const longestWord = 25;

/** Tries the index out with texts that mean nothing, until the content's own are searched on the device. */
export class FakeIndexPostUpdateHook implements PostUpdateHook {
  run(projectDb: LocalDbWrapper): Observable<Part> {
    console.log('Fake Index Start');
    const writer = new ContentIndexWriter(projectDb);
    const entries = this.generateEntries();
    return from(entries).pipe(
      concatMap(async ({ key, text }, index) => {
        await writer.index(key, text);
        return { done: index + 1, total: entries.length };
      }),
      tap({ complete: () => console.log('Fake Index Done') }),
    );
  }

  /**
   * Keys are drawn with repetition, so several texts may share one. A text has 0 to 49 words; an
   * empty one writes nothing but still counts as a step.
   */
  generateEntries(): Entry[] {
    const words = times(wordCount, inventWord);
    const keys = times(keyCount, generateUUID);
    return times(entryCount, () => ({
      key: pick(keys),
      text: times(Math.floor(Math.random() * (longestText + 1)), () => pick(words)).join(' '),
    }));
  }
}

const times = <T>(length: number, make: () => T): T[] => Array.from({ length }, () => make());
const pick = <T>(items: T[]): T => items[Math.floor(Math.random() * items.length)];
/**
 * Only the letters of a random number in base 36 remain: 0.4fzyo82m becomes fzyom. The result may
 * be empty when there are only digits.
 */
const inventWord = () =>
  Math.random()
    .toString(36)
    .replace(/[^a-z]/g, '')
    .slice(0, longestWord);
