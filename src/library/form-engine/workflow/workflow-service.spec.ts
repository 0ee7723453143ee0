/*
 * Runs whole forms through `Scenario` and checks which actions the workflow offers, when it
 * refuses one and what record a granted one yields. `take` throws for an action that is not
 * offered and gives undefined for one that is offered but refused, so the two outcomes stay apart.
 * Answers are awaited, which lets visibility, rules and conditions settle before the next check.
 */
import { Field, FieldTransition, FieldType, ValidatorType } from '@sdk';
import { FormService } from '../form/form-service';
import { Scenario, ScenarioOptions } from '../testing/scenario';
import { WorkflowService } from './workflow-service';

const { Text, Section, Group, ActionGroup } = FieldType;

const workflowOf = (form: Scenario) => form.injector.get(WorkflowService);

describe('A record on its way', () => {
  const reject = {
    source: 'Review',
    target: 'Start',
    action: 'Reject',
    validate: false,
    result: 'Sent back',
  };
  // Two sections with one required text each: 'Submit' leads from Start to Review, from where
  // 'Approve' goes on to Done and 'Reject' back to Start.
  const visit: Field[] = [
    {
      type: Section,
      identifier: 'work',
      role: 'Nurse',
      transitions: [{ source: 'Start', target: 'Review', action: 'Submit' }],
      fields: [{ type: Text, identifier: 'name', isRequired: true }],
    },
    {
      type: Section,
      identifier: 'review',
      transitions: [reject, { source: 'Review', target: 'Done', action: 'Approve', role: 'Lead' }].map(
        (transition) => ({ role: 'Lead', ...transition }),
      ),
      fields: [{ type: Text, identifier: 'opinion', isRequired: true }],
    },
  ];
  // A section that is shown but disabled counts as 'closed'; 'absent' means that it is not shown
  // at all.
  const sections = (form: Scenario) =>
    ['work', 'review'].map((section) =>
      form.isVisible(section) ? (form.isEnabled(section) ? 'open' : 'closed') : 'absent',
    );

  it('opens each section for those whose turn it is, and stays readable', async () => {
    const nurse = await Scenario.open(visit, { roles: ['Nurse'] });
    expect([sections(nurse), nurse.actions]).toEqual([['open', 'absent'], ['Submit']]);
    // The required `name` is still empty, so the action is refused and the field now shows its
    // error.
    expect(await nurse.take('Submit')).toBeUndefined();
    expect(nurse.showsError('name')).toBe(true);
    await nurse.answer('name', 'Ann');
    const record = await nurse.take('Submit');
    // Taking an action yields a new record and leaves the live one in its old state, which is why
    // the form is started again with the result below.
    expect(nurse.record).toMatchObject({ _state: 'Start', _history: [] });
    expect(record).toMatchObject({
      name: 'Ann',
      _state: 'Review',
      _action: 'Submit',
      _history: [{ state: 'Start', action: 'Submit' }],
      _createdBy: 'ann',
      _completedAt: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}\+00:00$/),
    });

    // In Review the nurse has nothing to do, but the history holds 'Submit' from Start, so the
    // section 'work' stays visible and is merely disabled.
    await nurse.start(record!);
    expect([sections(nurse), nurse.actions]).toEqual([['closed', 'absent'], []]);

    // Another creator is put in because `Scenario` signs in the same user name whatever the roles;
    // otherwise the check that `_createdBy` is kept would prove nothing.
    const lead = await Scenario.open(visit, { roles: ['Lead'], record: { ...record, _createdBy: 'bob' } });
    expect([sections(lead), lead.actions]).toEqual([
      ['closed', 'open'],
      ['Reject', 'Approve'],
    ]);
    expect(await lead.take('Approve')).toBeUndefined();
    // 'Reject' has `validate: false` and passes with the same empty `opinion` that stopped
    // 'Approve'. Its history entry is placed before the older one.
    expect(await lead.take('Reject')).toMatchObject({
      _state: 'Start',
      _result: 'Sent back',
      _createdBy: 'bob',
      _lastModifiedBy: 'ann',
      _history: [
        { state: 'Review', action: 'Reject' },
        { state: 'Start', action: 'Submit' },
      ],
    });
  });

  it('shows what was answered also under an action that has another name now', async () => {
    // No section has an action 'Send', so the state decides: 'work' has a transition from Start
    // and therefore counts as a section already passed.
    const _history = [{ state: 'Start', action: 'Send' }];
    const form = await Scenario.open(visit, { roles: ['Lead'], record: { _state: 'Review', _history } });
    expect(sections(form)).toEqual(['closed', 'open']);
  });

  it('offers an action without a label by its name', async () => {
    // The definition gives no `actionLabel`, so the label expected here is the name of the action
    // itself.
    const { actions } = workflowOf(await Scenario.open(visit, { roles: ['Nurse'] }));
    expect(actions.map(({ transition }) => transition.actionLabel)).toEqual(['Submit']);
  });

  it('belongs to nobody when nobody is signed in', async () => {
    // Without `roles` the context has no user, and the next record then gets neither a creator nor
    // a last modifier.
    const form = await Scenario.openSection([]);
    expect(await form.take('Close')).not.toHaveProperty('_createdBy');
  });
});

describe('An action', () => {
  const go = { source: 'Start', target: 'Next', action: 'Go' };
  const open = (transitions: FieldTransition[], fields: Field[] = [], options?: ScenarioOptions) =>
    Scenario.open([{ type: Section, identifier: 'section', transitions, fields }], options);

  it('that asks for no answers lets nothing pass to the next one', async () => {
    const save = { ...go, action: 'Save', validate: false };
    const validators = [{ type: ValidatorType.LettersOnly, message: 'Letters' }];
    // The field has two kinds of rule, being required and allowing letters only, because
    // `validate: false` treats them differently.
    const form = await open([save, go], [{ type: Text, identifier: 'name', isRequired: true, validators }]);
    expect(await form.take('Save')).toBeDefined();
    // The same empty field that 'Save' let through stops 'Go', so the leniency of one action does
    // not carry over to the next.
    expect(await form.take('Go')).toBeUndefined();
    expect(form.errorOf('name')).toBe('Required, please complete');
    // A wrong value stops even 'Save': `validate: false` excuses a missing answer, not one that
    // breaks a validator.
    await form.answer('name', '1');
    expect(await form.take('Save')).toBeUndefined();
  });

  it('comes and goes with its condition, and stays when that cannot be judged', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The first condition is false until `name` is 'x', the second cannot be parsed, and the third
    // parses but throws when it is evaluated.
    const conditions = { Ready: "name == 'x'", Broken: '1 +', Failing: 'gone.now' };
    const form = await open(
      Object.entries(conditions).map(([action, showIf]) => ({ ...go, action, showIf })),
      [{ type: Text, identifier: 'name' }],
    );
    expect(form.actions).toEqual(['Broken', 'Failing']);
    await form.answer('name', 'x');
    expect(form.actions).toEqual(['Ready', 'Broken', 'Failing']);
    // Exactly two warnings are expected although `name` was changed in between: parsing happens
    // once, and 'Failing' is not evaluated again for a field it does not depend on.
    expect(warn.mock.calls.map(([text]) => text)).toEqual([
      "Parse transition 'Start > Next [Broken]' showIf '1 +'",
      "Execute 'Start > Next [Failing]' showIf 'gone.now'",
    ]);
  });

  it('is offered once when several sections have it, with the answers that one of them asks for', async () => {
    const ask = (members: Partial<Field> = {}): Field => ({ type: ActionGroup, showOn: 'Go', ...members });
    const section = (...fields: Field[]): Field => ({ type: Section, transitions: [go], fields });
    const askedIn = async (...sections: Field[]) => {
      const { actions } = workflowOf(await Scenario.open(sections));
      // The sections' transitions agree in action and target, which is what merges them into one
      // action.
      expect(actions).toHaveLength(1);
      return actions[0].actionGroup?.label;
    };
    // The last section asks for nothing, so it does not displace the action that came with answers
    // from the middle one.
    expect(await askedIn(section(), section(ask({ label: 'why' })), section())).toBe('why');
    // When two sections both ask for answers, the later replaces the earlier.
    expect(await askedIn(section(ask({ label: 'why' })), section(ask({ label: 'when' })))).toBe('when');
    expect(
      await askedIn(section(ask({ visibleTo: 'Lead' }), { type: Group, fields: [ask()] })),
    ).toBeUndefined();
  });

  it('waits for the last step and for the end of the page, unless it always shows', async () => {
    const form = await open([go, { ...go, action: 'Save', hasPersistentVisibility: true }]);
    const workflow = workflowOf(form);
    // The steppers are told apart as objects, so two empty ones are enough to stand for two
    // separate entries.
    const steppers = [{}, {}];
    steppers.forEach((stepper) => workflow.setUnfinished(stepper, true));
    expect(form.actions).toEqual(['Save']);
    workflow.actionPosition = 'floating';
    workflow.setUnfinished(steppers[0], false);
    workflow.actionPosition = 'default';
    // One stepper has finished but the other has not, and a single unfinished one is enough to
    // hold back 'Go'.
    expect(form.actions).toEqual(['Save']);
    workflow.setUnfinished(steppers[1], false);
    expect(form.actions).toEqual(['Go', 'Save']);
  });

  it('is refused while work is in progress, and in a form that is switched off', async () => {
    const form = await open([go]);
    const formService = form.injector.get(FormService);
    // Two pieces of work are registered so that ending one shows that the action waits for all of
    // them, not just for the first to end.
    const uploads = [formService.registerInProgress(), formService.registerInProgress()];
    formService.deregisterInProgress(uploads[0]);
    expect(await form.take('Go')).toBeUndefined();
    formService.deregisterInProgress(uploads[1]);
    expect(await form.take('Go')).toBeDefined();
    // The action is still offered in a disabled form, or `take` would throw; it is the trigger
    // that has no effect.
    expect(await (await open([go], [], { disabled: true })).take('Go')).toBeUndefined();
  });

  it('does not exist in print', async () => {
    expect((await open([go], [], { print: true })).actions).toEqual([]);
  });
});

describe('A section that its condition hides', () => {
  // The autofill sets `name` to 'x', so the second section is visible from the start; answering
  // 'y' hides it and 'x' brings it back.
  const toggled = (members: Partial<Field>): Field[] => [
    {
      type: Section,
      transitions: [{ source: 'Start', target: 'Next', action: 'Go' }],
      fields: [{ type: Text, identifier: 'name', autofill: "'x'" }],
    },
    { type: Section, identifier: 'more', showIf: "name == 'x'", ...members },
  ];
  const fields: Field[] = [{ type: Text, identifier: 'detail', isRequired: true }];

  it('does not hold up an action', async () => {
    const transitions = [{ source: 'Start', target: 'Next', action: 'Go' }];
    const form = await Scenario.open(toggled({ transitions, fields }));
    // The required `detail` is visible and empty here; once 'y' hides its section, the same empty
    // field no longer counts.
    expect(await form.take('Go')).toBeUndefined();
    await form.answer('name', 'y');
    expect(await form.take('Go')).toBeDefined();
  });

  it('is as closed as before when it shows again', async () => {
    const transitions = [{ source: 'Old', target: 'Start', action: 'Begin' }];
    // The history says that 'more' was left by 'Begin', so the section is shown as a past one,
    // with its fields disabled.
    const record = { detail: 'kept', _history: [{ state: 'Old', action: 'Begin' }] };
    const form = await Scenario.open(toggled({ transitions, fields }), { record });
    await form.answer('name', 'y');
    expect(form.isVisible('detail')).toBe(false);
    await form.answer('name', 'x');
    // Showing the section again must not enable it, and the answer it held has to survive the time
    // it was hidden.
    expect([form.isVisible('detail'), form.isEnabled('detail')]).toEqual([true, false]);
    expect(form.record['detail']).toBe('kept');
  });
});

describe('A check of the form', () => {
  it('without an action asks for everything', async () => {
    const form = await Scenario.open([{ type: Text, identifier: 'name', isRequired: true }]);
    const requested = vi.fn();
    workflowOf(form).transitionRequested.subscribe(requested);
    // Called without a transition, the check covers the form although it has no section and no
    // action.
    expect(workflowOf(form).validate()).toBe(false);
    expect(form.showsError('name')).toBe(true);
    await form.answer('name', 'Ann');
    expect(workflowOf(form).validate()).toBe(true);
    // The request is announced for the failed check as well as for the passed one, hence two
    // calls.
    expect(requested).toHaveBeenCalledTimes(2);
  });

  it('refuses an action of another state and sections that are not its own', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const form = await Scenario.openSection([]);
    // These fields are built from the same definition but belong to another form, so they look
    // alike and are still different objects.
    const other = (await Scenario.openSection([])).definition.fields;
    const workflow = workflowOf(form);
    const [{ transition }] = workflow.actions;
    expect(workflow.validate({ ...transition, source: 'Later' })).toBe(false);
    expect(workflow.validate(transition, other)).toBe(false);
    // Each of the two refusals leaves one warning.
    expect(warn).toHaveBeenCalledTimes(2);
  });
});
