import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { FormData, isDataSeed, isHierarchyUnitFormData, isStringNotEmpty, parseISOWallClock } from '@sdk';
import { differenceInCalendarDays } from 'date-fns';

/** The form that the project publishes for the register, and the bucket of what is entered there. */
export const signInBucket = 'sign-in';

/** A stay on a site. */
export interface SignInEntry {
  id: string;
  /** Where it was. */
  title: string;
  signIn?: string;
  /** Absent while the user is there. */
  signOut?: string;
  state?: string;
  /** It ended on another day than it began. */
  multiday: boolean;
  /** The platform has not taken it: nobody else knows that the user is there. */
  isRefused: boolean;
}

export function toSignInEntry(record: FormData, isRefused = false): SignInEntry {
  const { id = '', _state: state } = record;
  // The project's form decides what stands there.
  const [signIn, signOut] = [record['signIn'], record['signOut']].map((time) =>
    isStringNotEmpty(time) ? time : undefined,
  );
  const multiday = isLaterDay(signOut, signIn);
  return { id, title: describePlace(record), signIn, signOut, state, multiday, isRefused };
}

/** Whatever other states the project's form has. */
export const isOpen = ({ state }: Pick<SignInEntry, 'state'>) => state !== 'SignedOut';

function describePlace({ hierarchy, location }: FormData): string {
  const unit = isHierarchyUnitFormData(hierarchy) && HierarchyFunctions.pathToDisplay(hierarchy.path);
  const site = isDataSeed(location) && location._display;
  return [unit, site].filter(isStringNotEmpty).join(' - ');
}

function isLaterDay(later = '', earlier = ''): boolean {
  return differenceInCalendarDays(parseISOWallClock(later), parseISOWallClock(earlier)) > 0;
}
