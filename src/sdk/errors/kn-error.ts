import { ErrorType } from './error-type';

/** The root of the one error family of the system. */
export class KnError extends Error {
  // Names are literal texts, since production builds rename classes.
  override name = 'KnError';

  constructor(
    message: string,
    readonly type: ErrorType = ErrorType.Unknown,
    /** The parsed body of a refused request, else what the thrower attached. */
    readonly data?: unknown,
  ) {
    super(message);
  }
}

export class KnRequestError extends KnError {
  override name = 'KnRequestError';

  constructor(
    message: string,
    type?: ErrorType,
    data?: unknown,
    /** The HTTP status; absent when the failure never got one. */
    readonly code?: number,
  ) {
    super(message, type, data);
  }
}

export class KnMissingAccessTokenError extends KnError {
  override name = 'KnMissingAccessTokenError';

  constructor(message = 'Access token is missing') {
    super(message, ErrorType.Unauthorized);
  }
}
