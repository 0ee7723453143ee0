import { Service, computed, inject } from '@angular/core';
import { instantToWallClock } from '@library/foundation/dates/zones';
import { ContextProvider, HostContext } from '@library/foundation/expressions/context-provider';
import { DATE_TIME_DATA_FORMAT, formatWallClock, mapUserToUserContext } from '@sdk';
import { startOfMinute } from 'date-fns';
import { Authentication } from '../session/auth-service';
import { StoredContext } from './stored-context';

/** What every expression can read of the time, the user and the user's company. */
@Service()
export class AppContextProvider implements ContextProvider {
  private readonly auth = inject(Authentication);
  private readonly context = inject(StoredContext);

  private readonly user = computed(() => mapUserToUserContext(this.auth.userInfo));
  private minute = { start: NaN, text: '' };

  get(): HostContext {
    const { company } = this.context;
    // What is stored may be that of an earlier visit.
    const isOwn = company && company.id === this.auth.userInfo?.company?.id;
    return { now: this.now, user: this.user(), ...(isOwn && { company }) };
  }

  /** Long lists ask for each of their rows. */
  private get now(): string {
    const start = startOfMinute(new Date());
    if (start.getTime() !== this.minute.start) {
      const text = formatWallClock(instantToWallClock(start), DATE_TIME_DATA_FORMAT);
      this.minute = { start: start.getTime(), text };
    }
    return this.minute.text;
  }
}
