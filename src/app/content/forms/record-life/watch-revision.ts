import { ErrorHandler } from '@angular/core';
import { FormData, ensureKnRequestError, isGone, isNotNull } from '@sdk';
import { EMPTY, Observable, catchError, exhaustMap, filter, from, interval, take } from 'rxjs';
import { BucketRecords } from '../../records/bucket-records';

const pause = 15_000;

export type Overtaking = 'changed' | 'gone';

/**
 * Emits once, when somebody else has changed or deleted the record. `getRecord` gives nothing while the user saves: an answer
 * that comes then, or after the record has got another revision, may tell of the user's own save.
 */
export function watchRevision(
  records: Pick<BucketRecords, 'get' | 'getRevision'>,
  getRecord: () => FormData | undefined,
  errors: ErrorHandler,
): Observable<Overtaking> {
  const look = async ({ id, _rev }: FormData): Promise<Overtaking | undefined> => {
    try {
      const revision = await records.getRevision(id!);
      return revision && revision !== _rev ? 'changed' : undefined;
    } catch (error) {
      const isMissing = ensureKnRequestError(error).code === 404;
      if (isMissing && (await records.get(id!).then(() => false, isGone))) return 'gone';
      throw error;
    }
  };
  const findOvertaking = async () => {
    const asked = getRecord();
    const found = asked?.id ? await look(asked) : undefined;
    return getRecord()?._rev === asked?._rev ? found : undefined;
  };
  const ask = () =>
    from(findOvertaking()).pipe(
      catchError((error: unknown) => {
        errors.handleError(error);
        return EMPTY;
      }),
    );
  return interval(pause).pipe(exhaustMap(ask), filter(isNotNull), take(1));
}
