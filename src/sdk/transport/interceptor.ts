/** Lets the application see, and replace, the outcome of every request and upload. */
export abstract class Interceptor {
  abstract intercept<T>(outcome: Promise<T>): Promise<T>;
}
