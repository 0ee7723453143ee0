import { ErrorHandler } from '@angular/core';
import { FormData } from '@sdk';
import { EMPTY, Observable, catchError, exhaustMap, filter, from, interval, map, take } from 'rxjs';
import { BucketRecords } from '../../records/bucket-records';

const pause = 15_000;

/**
 * Emits once, when somebody else has changed the record. `getRecord` gives nothing while the user saves: an answer
 * that comes then, or after the record has got another revision, may tell of the user's own save.
 */
export function watchRevision(
  records: Pick<BucketRecords, 'getRevision'>,
  getRecord: () => FormData | undefined,
  errors: ErrorHandler,
): Observable<void> {
  const isOvertaken = async () => {
    const asked = getRecord();
    if (!asked?.id) return false;
    const { id, _rev } = asked;
    const revision = await records.getRevision(id);
    return !!revision && revision !== _rev && getRecord()?._rev === _rev;
  };
  const ask = () =>
    from(isOvertaken()).pipe(
      catchError((error: unknown) => {
        errors.handleError(error);
        return EMPTY;
      }),
    );
  return interval(pause).pipe(
    exhaustMap(ask),
    filter(Boolean),
    take(1),
    map(() => undefined),
  );
}
