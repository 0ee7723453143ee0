/*
 * Covers what a form grants to roles, where it takes its style from, and how its settings ask for
 * the allowed file types. The first two use a whole form from the scenario, the last builds the
 * settings alone around a scripted client.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AllowedFileType, FieldType, FormStyle, KnRequestError, TenantClient } from '@sdk';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { Scenario } from '../testing/scenario';
import { FormService } from './form-service';
import { KnFormSettings } from './kn-form-settings';

const { Section, Text } = FieldType;

describe('The form service', () => {
  it('grants a field to those who hold one of its roles, as they hold the section around it', async () => {
    const fields = [
      { type: Text, identifier: 'all' },
      { type: Text, identifier: 'nurse', visibleTo: 'Nurse,Lead' },
      { type: Text, identifier: 'doctor', visibleTo: 'Doctor' },
      { type: Section, identifier: 'ward', role: 'Lead', fields: [{ type: Text, identifier: 'inner' }] },
    ];
    // Opens the same fields anew for each set of roles and returns the identifiers that are
    // granted, in the order of the definition.
    const granted = async (roles?: string[]) => {
      const form = await Scenario.open(fields, { roles });
      const service = form.injector.get(FormService);
      return [...form.definition.identifierFieldMap]
        .filter(([, field]) => service.checkFieldAndParentGranted(field))
        .map(([identifier]) => identifier);
    };
    expect(await granted(['Nurse', 'Admin'])).toEqual(['all', 'nurse']);
    // The inner field names no role of its own and is granted only with the section around it, so
    // it appears for the lead and is missing for the nurse.
    expect(await granted(['Lead'])).toEqual(['all', 'nurse', 'ward', 'inner']);
    expect(await granted()).toEqual(['all']);
  });

  it('takes its style from the theme, else the summary', async () => {
    const { injector } = await Scenario.open([]);
    expect(injector.get(FormService).style).toBe(FormStyle.Summary);
    // A child injector with its own form service is needed, since the one of the scenario has been
    // created without this theme.
    const themed = Injector.create({
      parent: injector,
      providers: [FormService, { provide: ThemeProvider, useValue: { theme: { formStyle: 'fullForm' } } }],
    });
    expect(themed.get(FormService).style).toBe(FormStyle.FullForm);
  });
});

describe('The allowed file types', () => {
  const types: AllowedFileType[] = [{ extensions: ['.pdf'], mimeTypes: ['application/pdf'] }];

  // Each request takes the next answer from the list: an array is returned, an error is thrown. A
  // request too many throws undefined, so it can't pass unnoticed as a success.
  function settings(...answers: (AllowedFileType[] | KnRequestError)[]) {
    const getAllowedFileTypes = vi.fn(async () => {
      const answer = answers.shift();
      if (Array.isArray(answer)) return answer;
      throw answer;
    });
    const providers = [
      KnFormSettings,
      { provide: DataLoaderFactory, useValue: {} },
      { provide: TenantClient, useValue: { getAllowedFileTypes } },
    ];
    const injector = Injector.create({ providers, parent: TestBed.inject(Injector) });
    return { settings: injector.get(KnFormSettings), getAllowedFileTypes };
  }

  it('are asked for once, and not in print', async () => {
    const { settings: form, getAllowedFileTypes } = settings(types);
    form.print = true;
    expect(await form.getAllowedFileTypes()).toEqual([]);
    form.print = false;
    // The second call starts before the first has its answer, so both must share one request. The
    // single call counted below also shows that print made none.
    expect(await Promise.all([form.getAllowedFileTypes(), form.getAllowedFileTypes()])).toEqual([
      types,
      types,
    ]);
    expect(getAllowedFileTypes).toHaveBeenCalledOnce();
  });

  // Undefined stands for any type, an empty list for none. After a 403 the second call still gives
  // the empty list although the client has types ready, so a refusal is kept, while the other two
  // failures lead to a new request.
  it.each([
    ['could not be reached, are any, and asked for again', undefined, undefined, types],
    ['was busy, are any, and asked for again', 429, undefined, types],
    ['refused, are none', 403, [], []],
  ])('of a platform that %s', async (_, code, first, second) => {
    // Keeps the errors provoked here out of the test output.
    vi.spyOn(console, 'error').mockReturnValue();
    const { settings: form } = settings(new KnRequestError('Failed', undefined, undefined, code), types);
    expect(await form.getAllowedFileTypes()).toEqual(first);
    expect(await form.getAllowedFileTypes()).toEqual(second);
  });
});
