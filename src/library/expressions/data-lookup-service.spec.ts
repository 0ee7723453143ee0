/*
 * Checks how placeholders in a text are filled and how `lookupData` chooses between a template and
 * an expression, with the warnings that each path gives or holds back.
 */
import { TestBed } from '@angular/core/testing';
import { DataLookupService } from './data-lookup-service';
import { TemplateStringParser } from './template-string-parser';

describe('Texts with placeholders', () => {
  // `price` holds a replacement pattern and a placeholder of its own; both must come out as
  // written, neither expanded nor filled again.
  const scope = { name: 'Ann', list: [1], count: 0, done: false, price: '$& {{ name }}' };

  it.each([
    ['Hello {{ name }}!', 'Hello Ann!'],
    ['{{name}} and {{name}}', 'Ann and Ann'],
    ['{{ price }} {{ name }}', '$& {{ name }} Ann'],
    ['{{ count }} {{ done }} {{ list }}{{ missing }}', '0 false '],
    ['{{ name\n}}', '{{ name\n}}'],
    ["{{ name + '}' }}", 'Ann}'],
  ])('%j becomes %j', (text, filled) => {
    expect(TestBed.inject(TemplateStringParser).parse(text, undefined, scope)).toBe(filled);
  });
});

describe('DataLookupService', () => {
  it('reads a value by an expression or fills a text, and passes over what a record lacks', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const lookup = TestBed.inject(DataLookupService);
    const record = { amount: 5, site: null };
    expect(lookup.lookupData(record, 'amount')).toBe(5);
    expect(lookup.lookupData(record, '{{amount}} items')).toBe('5 items');
    // `site` is null, so reading `name` throws, and `lookupData` turns that into null without a
    // warning.
    expect(lookup.lookupData(record, 'site.name')).toBeNull();
    expect(warn).not.toHaveBeenCalled();
    expect(lookup.lookupData(record, 'amount +', 'Sites')).toBeNull();
    // The same read inside a template goes through `resolve`, which does warn about a member of
    // null.
    expect(lookup.lookupData(record, '{{ site.name }}', 'Sites')).toBe('');
    expect(warn.mock.calls.map(([message]) => message.split('\n')[1])).toEqual([
      'Source: DataLookupService.lookupData (expression):Sites',
      'Source: DataLookupService.lookupData (template):Sites',
    ]);
    warn.mockRestore();
  });
});
