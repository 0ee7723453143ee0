/*
 * Takes one nested form through a series of states and reads the line after each. The steps build
 * on one another, so their order matters. Item, array and group are all wrong from the start, but
 * a message appears only once its control is touched or submitted.
 */
import { TestBed } from '@angular/core/testing';
import { KnControl } from '../kn-control';
import { KnControlArray } from '../kn-control-array';
import { KnControlGroup } from '../kn-control-group';
import { DeepErrorLine } from './deep-error-line';

const wrong = (message: string) => () => ({ message });

it('says what is wrong with the whole, or else with the first control in it', async () => {
  const item = new KnControl(wrong('No name'));
  const items = new KnControlArray([new KnControl(), item], null, [wrong('Too few')]);
  const group = new KnControlGroup({ title: new KnControl(), items }, null, [wrong('Wrong as a whole')]);
  const fixture = TestBed.createComponent(DeepErrorLine);
  fixture.componentRef.setInput('control', group);
  const text = () => expect.poll(() => fixture.nativeElement.textContent);
  await text().toBe('');

  item.markAsTouched({ onlySelf: true });
  await text().toBe('No name');
  // The array may now show its error too, but the item inside it is found first.
  items.setSubmitted();
  await text().toBe('No name');
  item.disable({ onlySelf: true });
  await text().toBe('Too few');
  group.setSubmitted();
  await text().toBe('Wrong as a whole');
  fixture.componentRef.setInput('errorMessage', 'See below');
  await text().toBe('See below');
  // A blank message does not count, so the group's own returns.
  fixture.componentRef.setInput('errorMessage', ' ');
  await text().toBe('Wrong as a whole');
});
