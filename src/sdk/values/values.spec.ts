/*
 * Holds the guards of stored values to examples on both sides of their limits, and checks how
 * claims are gathered by type. One table feeds the same test for each guard, so a new shape needs
 * only another row.
 */
import { isClaim, isClaimsRecord, mapClaimsToClaimsRecord } from './claim';
import { isDataSeed } from './data-seed';
import { isFileData } from './file-data';
import { isHierarchyPath, isHierarchyStep } from './hierarchy';
import { isAddress, isGeoLocation, isPlaced } from './location';
import { isFieldOption } from './option';
import { isEmail, isPhone, isWebsite } from './text-patterns';

describe('value shapes', () => {
  // A row holds the name, the guard, the values it must accept and those it must refuse. The
  // million letters without a sign keep the e-mail pattern quick: one that tried a long run from
  // every place would take quadratic time.
  it.each<[string, (value: unknown) => boolean, unknown[], unknown[]]>([
    ['an e-mail address', isEmail, ['a@b', 'line\na@b'], ['@b', 'a@', 'a@b\n', 5, 'a'.repeat(1e6)]],
    [
      'a web address',
      isWebsite,
      ['korvane.example', 'http://a.b.c'],
      ['a.b/c', 'localhost', 'a.my-site.com.'],
    ],
    [
      'a phone number',
      isPhone,
      ['123-456-7890', '+1234567890', '123.456.789012'],
      ['12-345-6789', '1234567890123'],
    ],
    [
      'a location',
      isGeoLocation,
      [{ lat: 1, lng: 2 }],
      [
        { lat: 1, lng: 2, zoom: null },
        { lat: '1', lng: 2 },
      ],
    ],
    ['a place', isPlaced, [{ lat: 0, lng: 10 }], [{ lat: 0, lng: 0, zoom: 3 }, { lat: null, lng: 1 }, null]],
    [
      'an address',
      isAddress,
      [{ city: 'Perth' }, { city: 'Perth', lat: null, lng: null, zoom: null }, { room: '1', lat: 1, lng: 2 }],
      [
        { city: 'Perth', lat: 1 },
        { city: 'Perth', lat: 1, lng: 2, zoom: null },
        { city: ' ' },
        { city: null },
        { lat: 1, lng: 2 },
      ],
    ],
    [
      'a data seed',
      isDataSeed,
      [{ _id: 0, _display: '', more: 1 }],
      [{ _id: '', _display: 'x' }, { _id: 1 }],
    ],
    [
      'a hierarchy step',
      isHierarchyStep,
      [{ id: 'a', label: '' }],
      [
        { id: 'a', label: '', more: 1 },
        { id: '', label: '' },
      ],
    ],
    ['a hierarchy path', isHierarchyPath, [[{ id: 'a', label: '' }]], [[], { id: 'a', label: '' }]],
    [
      'a claim',
      isClaim,
      [{ type: 'a', value: '' }],
      [
        { type: 'a', value: '', more: 1 },
        { type: '', value: '' },
      ],
    ],
    ['a record of claims', isClaimsRecord, [{}, { a: 'x', b: ['y'] }], [[], { a: 1 }]],
    [
      'an option',
      isFieldOption,
      [{ name: '', identifier: '' }],
      [{ name: '', identifier: '', content: null }],
    ],
    ['a file', isFileData, [{ name: 'a' }], [{ name: 'a', id: 1 }]],
  ])('include %s', (_, guard, valid, invalid) => {
    // Filtering leaves just the values judged wrongly, so a failure shows which they are.
    expect(valid.filter((value) => !guard(value))).toEqual([]);
    expect(invalid.filter(guard)).toEqual([]);
  });

  it('collects the values of a claim type, whatever it is called', () => {
    // The last character is the value and the rest the type: "a1" and "a3" give type "a" twice,
    // with "1" and "3".
    const claims = ['a1', 'b2', 'a3', 'constructor4', '__proto__5'].map((text) => ({
      type: text.slice(0, -1),
      value: text.slice(-1),
    }));
    const record = mapClaimsToClaimsRecord(claims);
    // Entries list own properties only, in order of first appearance. On a plain object, looking
    // up "constructor" would find an inherited function, and assigning a text to "__proto__" would
    // store nothing.
    expect(Object.entries(record)).toEqual([
      ['a', ['1', '3']],
      ['b', '2'],
      ['constructor', '4'],
      ['__proto__', '5'],
    ]);
    // No claims at all differs from an empty list, which gives an empty record.
    expect(mapClaimsToClaimsRecord(null)).toBeUndefined();
  });
});
