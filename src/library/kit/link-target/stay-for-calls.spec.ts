/*
 * Clicks a link, sends beforeunload at once and counts whether a listener added after stayForCalls
 * still hears it.
 */
import { TestBed } from '@angular/core/testing';
import { stayForCalls } from './stay-for-calls';

it.each([
  ['tel:+441632960123', false],
  ['mailto:ann@x.example', false],
  ['sms:+441632960123', false],
  ['https://x.example', true],
])('asks for %s whether the page may be left: %s', (address, expected) => {
  TestBed.runInInjectionContext(stayForCalls);
  const ask = vi.fn();
  const stay = (event: Event) => event.preventDefault();
  addEventListener('beforeunload', ask);
  // Keeps the click from really following the address.
  addEventListener('click', stay);
  const link = document.body.appendChild(document.createElement('a'));
  link.href = address;
  link.click();
  dispatchEvent(new Event('beforeunload'));
  link.remove();
  removeEventListener('beforeunload', ask);
  removeEventListener('click', stay);
  // False becomes 0 calls, since the event was stopped, and true becomes 1.
  expect(ask).toHaveBeenCalledTimes(Number(expected));
});
