/*
 * Checks how a form's scopes build their controls, which rules apply to each, and how the scopes
 * of repeat items and action dialogs join the form and leave it. The tests drive a whole form
 * through Scenario: they answer questions, add or remove items and take an action, then read
 * errors, the record and the control tree. Taking Close doubles as a validity check, since it
 * yields nothing while a required answer is missing. Some tests reach for the ScopeManager itself,
 * where the form alone would not show the result.
 */
import { Injector } from '@angular/core';
import { Field, FieldType, ValidatorType } from '@sdk';
import { Scenario } from '../testing/scenario';
import { ScopeManager } from './scope-manager';

const { Text, Number, MultiChoice, Group, Repeat, Section, Stepper, ActionGroup } = FieldType;
const missing = 'Required, please complete';

const scopeOf = (form: Scenario) => form.injector.get(ScopeManager);

describe('A field without an answer', () => {
  const hidden = { showIf: 'false' };
  const readOnly = { isReadOnly: true };
  const notGranted = { visibleTo: 'Doctor' };

  // The rows cover each combination of hidden, read-only and not granted. Only the plain field
  // opens; a read-only one still shows, and either of the other two states hides it.
  it.each<[string, Partial<Field>, { shows: boolean; opens: boolean }]>([
    ['plain', {}, { shows: true, opens: true }],
    ['read-only', readOnly, { shows: true, opens: false }],
    ['hidden', hidden, { shows: false, opens: false }],
    ['not granted', notGranted, { shows: false, opens: false }],
    ['hidden and read-only', { ...hidden, ...readOnly }, { shows: false, opens: false }],
    ['hidden and not granted', { ...hidden, ...notGranted }, { shows: false, opens: false }],
    ['read-only and not granted', { ...readOnly, ...notGranted }, { shows: false, opens: false }],
    ['all of these', { ...hidden, ...readOnly, ...notGranted }, { shows: false, opens: false }],
  ])(
    '%s: is asked for where it can be answered, and only if it is required',
    async (_, members, expected) => {
      for (const isRequired of [false, true]) {
        const name = { type: Text, identifier: 'name', isRequired, ...members };
        const form = await Scenario.openSection(
          [
            { type: Text, identifier: 'kind', autofill: "'visit'" },
            { type: Group, showIf: "kind == 'visit'", fields: [name] },
          ],
          { roles: ['Nurse'] },
        );
        // An optional field is never asked for, and a required one only where the user could fill
        // it in; otherwise the form could not be closed at all.
        const isAsked = isRequired && expected.opens;
        const check = async () => {
          expect(form.isVisible('name')).toBe(expected.shows);
          expect(form.isEnabled('name')).toBe(expected.opens);
          expect(form.errorOf('name')).toBe(isAsked ? missing : null);
          expect(!!(await form.take('Close'))).toBe(!isAsked);
        };
        await check();
        // A group that shows again enables its fields: each has to stay as it was.
        await form.answer('kind', 'call');
        // The autofill has kind at 'visit' from the start, so the group goes from shown to hidden
        // and back before the second check.
        await form.answer('kind', 'visit');
        await check();
      }
    },
  );

  it('is asked for again once the last of several answers is taken away', async () => {
    const days = { type: MultiChoice, identifier: 'days', isRequired: true };
    const form = await Scenario.openSection([days]);
    await form.answer('days', ['monday']);
    expect(await form.take('Close')).toBeDefined();
    // The empty list stays in the record instead of being removed, so the required rule has to
    // look at its length: 0 means no answer.
    await form.answer('days', []);
    expect([await form.take('Close'), form.errorOf('days'), form.record['days']]).toEqual([
      undefined,
      missing,
      [],
    ]);
  });

  it('is asked for although another question, which is hidden, has the same name', async () => {
    const name = { type: Text, identifier: 'name', isRequired: true };
    // The later field takes the key 'name' in the group, and the earlier control moves to a key
    // made from the later one's position, control2 if the list holds just these two. Were it
    // overwritten instead, the visible question would drop out of validation and Close would
    // succeed.
    const form = await Scenario.openSection([name, { ...name, showIf: 'false' }]);
    expect(await form.take('Close')).toBeUndefined();
    await form.answer('name', 'Ann');
    expect(await form.take('Close')).toMatchObject({ name: 'Ann' });
  });

  // The field itself carries no restriction; the refusal comes from the group around it. Both
  // types are tried because a repeat gets its rules from listRules and a text from fieldRules, and
  // each has to look at the parents.
  it.each([Text, Repeat])('is not asked for in a group that is not granted: %s', async (type) => {
    const hidden = {
      type: Group,
      visibleTo: 'Doctor',
      fields: [{ type, identifier: 'name', isRequired: true }],
    };
    const form = await Scenario.openSection([hidden], { roles: ['Nurse'] });
    expect(await form.take('Close')).toBeDefined();
  });

  // The two get no rules for different reasons: the section's role is not among those of the user,
  // while a stepper is left out by its type, whatever isRequired says.
  it('is not asked for in a section that is not granted; a stepper is never asked for', async () => {
    const name = { type: Text, identifier: 'name', isRequired: true };
    const form = await Scenario.open([
      { type: Section, identifier: 'section', role: 'Doctor', fields: [name] },
      { type: Stepper, identifier: 'steps', isRequired: true, fields: [{ type: Text }] },
    ]);
    expect([form.errorOf('name'), form.errorOf('steps')]).toEqual([null, null]);
  });
});

describe('A section', () => {
  it('stays open when all its fields are read-only', async () => {
    const form = await Scenario.openSection([{ type: Text, identifier: 'name', isReadOnly: true }]);
    // Angular disables a group once all its controls are disabled, and the control of a read-only
    // field starts out disabled. The extra enabled control that buildControls adds keeps the group
    // enabled.
    expect(scopeOf(form).control.enabled).toBe(true);
    expect(await form.take('Close')).toBeDefined();
  });
});

describe('A repeat', () => {
  // Members are spread last, so a test can replace any default, the fields included; further
  // fields come after the required hours.
  const visits = (members: Partial<Field> = {}, ...fields: Field[]): Field => ({
    type: Repeat,
    identifier: 'visits',
    fields: [{ type: Number, identifier: 'hours', isRequired: true }, ...fields],
    ...members,
  });

  it('that is required needs an item, unless required answers are left out', async () => {
    const form = await Scenario.openSection([visits({ isRequired: true })]);
    expect(form.errorOf('visits')).toBe('At least one item is required');
    // The demand for an item belongs to the required rules, which this check leaves out, so the
    // empty list passes.
    expect(scopeOf(form).validateExcludingRequired(scopeOf(form).control)).toBe(true);
    await form.add('visits');
    expect(form.errorOf('visits')).toBeNull();
    // With one item the list is satisfied, and the demand moves on to the hours inside it.
    expect(form.errorOf('visits[0].hours')).toBe(missing);
  });

  it('checks its items by their own rules, which may read the whole list', async () => {
    // The two types land on different controls: an item expression on the group of each item,
    // where $self is that item, and a plain expression on the list, where $self is the whole
    // array.
    const validators = [
      { type: ValidatorType.ItemExpression, value: '$self.hours < 9', message: 'Too long' },
      { type: ValidatorType.Expression, value: '$self.length < 3', message: 'Too many' },
    ];
    const note = {
      type: Text,
      identifier: 'note',
      validators: [{ type: ValidatorType.Expression, value: '$root.visits.length < 2', message: 'Alone' }],
    };
    const form = await Scenario.openSection([visits({ validators }, note)]);
    await form.add('visits', { hours: 10 });
    // 10 < 9 is false, so the error sits on the item's group and not on its hours.
    expect(form.controlOf('visits').get('0')?.errors).toEqual({ message: 'Too long' });
    expect(form.errorOf('visits[0].note')).toBeNull();
    await form.add('visits', { hours: 1 });
    // Nobody touched the first item: its note is checked again because the list it reads has grown
    // to 2, and 2 < 2 is false.
    expect(form.errorOf('visits[0].note')).toBe('Alone');
    await form.add('visits', { hours: 1 });
    // Three items make 3 < 3 false, so now the list's own rule fails.
    expect(form.errorOf('visits')).toBe('Too many');
  });

  it('gives every item its own data and the form beside it', async () => {
    // The three ways to read the hours must agree within an item. As the name comes first, the sum
    // joins text: 'Ann' and three times 1 give 'Ann111', and the second item gives 'Ann222'.
    const sum = { type: Text, identifier: 'sum', bindTo: '$root.name + $item.hours + hours + $seed.hours' };
    const form = await Scenario.openSection([{ type: Text, identifier: 'name' }, visits({}, sum)], {
      record: { name: 'Ann', visits: [{ hours: 1 }, { hours: 2 }] },
    });
    expect(form.record['visits']).toMatchObject([{ sum: 'Ann111' }, { sum: 'Ann222' }]);
    await form.answer('name', 'Bob');
    // The name lies outside the items, so its change has to reach the formula in each of them.
    expect(form.record['visits']).toMatchObject([{ sum: 'Bob111' }, { sum: 'Bob222' }]);
  });

  it('lets go of an item that is removed', async () => {
    const isNamed = { type: ValidatorType.Expression, value: '$root.name', message: 'Name first' };
    const note = { type: Text, identifier: 'note', validators: [isNamed] };
    const form = await Scenario.openSection([{ type: Text, identifier: 'name' }, visits({}, note)]);
    await form.add('visits', { hours: 1 });
    const name = form.controlOf('name');
    // The one dependent is the note of the added item, whose rule reads $root.name.
    expect(name.dependents).toHaveLength(1);
    await form.remove('visits', 0);
    // The outer control outlives the item. If the item's scope did not remove its dependencies on
    // leaving, the name would keep hold of a control that is no longer in the form.
    expect(name.dependents).toHaveLength(0);
    expect(form.controlOf('visits').value).toEqual([]);
  });
});

describe('A check without required answers', () => {
  it('still asks for all the other rules, and leaves every control its own', async () => {
    const code = { type: Text, identifier: 'code', isRequired: true };
    const letters = { type: ValidatorType.LettersOnly, message: 'Letters' };
    const form = await Scenario.openSection([
      { ...code, validators: [letters] },
      { type: Repeat, identifier: 'items', fields: [{ ...code, identifier: 'name' }] },
    ]);
    await form.add('items');
    await form.add('items');
    const scope = scopeOf(form);
    const seen = form.controlOf('items[0].name');
    // Plays an input that has dropped its own rules. The second item stays untouched, to show that
    // its rules do come back.
    seen.clearValidators();

    // The code and both names are empty and required, yet the check passes. The names belong to
    // the items' scopes, so their reduced rules are found through the children of this scope.
    expect(scope.validateExcludingRequired(scope.control)).toBe(true);
    expect(form.showsError('code')).toBe(false);
    await form.answer('code', '1');
    // Only the required rule is left out: '1' is not a letter, so the check fails.
    expect(scope.validateExcludingRequired(scope.control)).toBe(false);
    await form.answer('code', '');
    await form.answer('items[1].name', '');
    // These answers are checked by the full rules again, which shows that the reduced set did not
    // stay on the controls.
    expect([form.errorOf('code'), form.errorOf('items[1].name')]).toEqual([missing, missing]);
    // What an input has settled for itself, such as a carousel that was seen, stays settled.
    expect(seen.validator).toBeNull();
  });
});

describe('The dialog of an action', () => {
  const reason = { type: Text, identifier: 'reason', isRequired: true };
  const open = () =>
    Scenario.open([
      { type: Text, identifier: 'aaaaaa' },
      {
        type: Section,
        transitions: [{ source: 'Start', target: 'Closed', action: 'Close' }],
        fields: [{ type: ActionGroup, identifier: 'closing', showOn: 'Close', fields: [reason] }],
      },
    ]);

  it('leaves the form as it was', async () => {
    const form = await open();
    const names = Object.keys(scopeOf(form).control.controls);
    // Without a reason the required field in the dialog stops the action.
    expect(await form.take('Close')).toBeUndefined();
    expect(await form.take('Close', { reason: 'done' })).toMatchObject({ _state: 'Closed', reason: 'done' });
    // The dialog's group hangs in this tree under a random name while it is open, so the same keys
    // in the same order mean that it was taken out again. The reason goes into the result of the
    // action, not into the form's record.
    expect(Object.keys(scopeOf(form).control.controls)).toEqual(names);
    expect(form.record).not.toHaveProperty('reason');
  });

  it('joins the form under a name that no field has', async () => {
    const form = await open();
    // A child injector with its own provider is needed here: the form's injector would hand out
    // the scope of the form itself.
    const dialog = Injector.create({ providers: [ScopeManager], parent: form.injector }).get(ScopeManager);
    const random = vi.spyOn(Math, 'random');
    // Six zeros spell 'aaaaaa', since 97 + 0 is the code of 'a'. That name is taken, so freeName
    // has to draw again, this time with real random numbers.
    for (let letter = 0; letter < 6; letter++) random.mockReturnValueOnce(0);
    dialog.init(form.definition.identifierFieldMap.get('closing'), scopeOf(form));
    // Angular's addControl keeps a control that already has the name and ignores the new one, so
    // after a clash the dialog's group would have no parent.
    expect(dialog.control.parent).toBe(scopeOf(form).control);
  });
});
