/**
 * What iOS 17 and browsers of its autumn lack, and the application or a package counts on. The page loads it before it
 * starts, where it is needed; a worker imports it first.
 */
Promise.withResolvers ??= function <Value>(): PromiseWithResolvers<Value> {
  const resolvers = {} as PromiseWithResolvers<Value>;
  resolvers.promise = new Promise<Value>((resolve, reject) => Object.assign(resolvers, { resolve, reject }));
  return resolvers;
};

ArrayBuffer.prototype.transferToFixedLength ??= function (this: ArrayBuffer, length = this.byteLength) {
  const copy = new Uint8Array(length);
  copy.set(new Uint8Array(this, 0, Math.min(length, this.byteLength)));
  return copy.buffer;
};

AbortSignal.any ??= (signals) => {
  const any = new AbortController();
  for (const signal of signals) {
    const abort = () => any.abort(signal.reason);
    if (signal.aborted) abort();
    else signal.addEventListener('abort', abort, { signal: any.signal });
  }
  return any.signal;
};

URL.canParse ??= (url, base) => {
  try {
    return !!new URL(url, base);
  } catch {
    return false;
  }
};

// Workers have no elements.
if (globalThis.Element) {
  Element.prototype.checkVisibility ??= function (this: Element, { visibilityProperty } = {}) {
    const isShown = () => getComputedStyle(this).visibility === 'visible';
    return this.getClientRects().length > 0 && (!visibilityProperty || isShown());
  };
}

export {};
