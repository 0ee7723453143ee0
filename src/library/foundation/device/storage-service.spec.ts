/*
 * Checks the storage service together with its real wrapper and the browser's localStorage, which
 * is emptied before each test. The service and the wrapper each remember things of their own, so
 * the tests look past one of them to see what the other holds.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from './storage-service';
import { StorageWrapper } from './storage-wrapper';

const refuse = () => {
  throw new DOMException('No', 'QuotaExceededError');
};

describe('StorageService', () => {
  beforeEach(() => localStorage.clear());

  // A new injector brings a service that remembers nothing, while localStorage stays: this is what
  // a restart looks like.
  const start = () => TestBed.resetTestingModule().inject(StorageService);

  it('keeps values and texts over a restart', () => {
    const storage = start();
    storage.store('count', 3);
    storage.storeString('name', 'Ada');
    expect(localStorage.getItem('name')).toBe('Ada');
    expect(start().load('count')).toBe(3);
    expect(start().loadString('name')).toBe('Ada');
  });

  it('removes what is set to nothing', () => {
    const storage = start();
    storage.store('count', 3);
    storage.store('count', undefined);
    expect(storage.load('count')).toBeNull();
    expect(localStorage.getItem('count')).toBeNull();
  });

  it('reads a key once, but again after it found nothing or no JSON', () => {
    const storage = start();
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const read = vi.spyOn(TestBed.inject(StorageWrapper), 'getItem');
    // An empty text counts as absent without a warning, so the broken one below causes the only
    // one.
    localStorage.setItem('list', '');
    expect(storage.load('list')).toBeNull();
    localStorage.setItem('list', '{broken');
    expect(storage.load('list')).toBeNull();
    expect(warn).toHaveBeenCalledOnce();
    localStorage.setItem('list', '[1]');
    expect(storage.load('list')).toBe(storage.load('list'));
    // One read each for the empty, the broken and the valid text; the last load gets the same
    // array from memory.
    expect(read).toHaveBeenCalledTimes(3);
  });

  it.each([
    ['has no room', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse)],
    ['lets no page keep anything', () => vi.spyOn(window, 'localStorage', 'get').mockImplementation(refuse)],
  ])('remembers by itself on a device that %s', (_, begin) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // Stored before the refusals begin, so finding Ada later shows that the refused text goes
    // before an older one.
    localStorage.setItem('name', 'Bo');
    const spy = begin();
    const storage = start();
    storage.storeString('name', 'Ada');
    // Asks the wrapper, because the service would answer from its own memory.
    expect(TestBed.inject(StorageWrapper).getItem('name')).toBe('Ada');
    storage.storeString('name', null);
    expect(TestBed.inject(StorageWrapper).getItem('name')).toBeNull();
    spy.mockRestore();
  });
});
