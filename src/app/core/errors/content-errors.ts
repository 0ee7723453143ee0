import { ErrorType, KnRequestError } from '@sdk';

/** Something could not be loaded, for a reason that says nothing to the user. */
export class LoadError extends KnRequestError {
  override name = 'LoadError';

  constructor(message: string, data?: unknown) {
    super(message, ErrorType.Unknown, data);
  }
}

/** Something could not be saved, for a reason that says nothing to the user. */
export class SaveError extends KnRequestError {
  override name = 'SaveError';

  constructor(message: string, data?: unknown) {
    super(message, ErrorType.Unknown, data);
  }
}
