/*
 * Checks how values are rewritten before a repeat's cells show them: links lose their target, a
 * marker becomes its label, an image vanishes.
 */
import { TestBed } from '@angular/core/testing';
import { RepeatDataDisplayComponentRegistry } from './repeat-data-display-component-registry';

const apple = { identifier: 'a', name: 'Apple' };

// The options case selects 'a' and 'x': 'a' is found as Apple, while 'x' has no option and stands
// for itself, hence 'Apple, x'.
it.each<[unknown, unknown]>([
  [
    { label: 'Site', href: 'x' },
    { label: 'Site', href: 'x', displayAsLink: false },
  ],
  [
    { label: 'Site', href: 'x', displayAsLink: true },
    { label: 'Site', href: 'x', displayAsLink: true },
  ],
  [{ marker: { lat: 1, lng: 2 }, label: 'Here' }, 'Here'],
  [{ imageUrl: 'x.png' }, null],
  [{ options: [apple], selected: ['a', 'x'] }, 'Apple, x'],
  [{ signature: 'data:image/png;base64,AA==' }, { icon: 'signature' }],
])('shows %j as %j', (value, expected) => {
  expect(TestBed.inject(RepeatDataDisplayComponentRegistry).preDataTransform(value)).toEqual(expected);
});
