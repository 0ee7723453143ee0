export interface NamedLockManager {
  /** Runs `body` while no other tab holds the lock called `name`. */
  request<T>(name: string, body: () => Promise<T>): Promise<T>;
}
