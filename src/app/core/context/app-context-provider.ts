import { Service, inject } from '@angular/core';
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

  get(): HostContext {
    const { company } = this.context;
    return {
      now: formatWallClock(instantToWallClock(startOfMinute(new Date())), DATE_TIME_DATA_FORMAT),
      user: mapUserToUserContext(this.auth.userInfo),
      ...(company && { company }),
    };
  }
}
