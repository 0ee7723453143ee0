/*
 * Shows forms with steppers in a browser page and checks how they lead the user from step to step,
 * what they write into the record and when they let actions through. The small builders nest into
 * one another: a text field goes into a step, steps go into a stepper, and a section around them
 * supplies the transitions. A test then drives the form by its buttons, its inputs or the list of
 * sections, and reads the result from the visible headings, the host's record or its submissions.
 * Steps leave their times in that record, which is also how a later form knows where to open.
 */
import { Definition, Field, FieldType, ValidatorType } from '@sdk';
import { page } from 'vitest/browser';
import { press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const text = (label: string, field: Partial<Field> = {}): Field => ({
  type: FieldType.Text,
  identifier: label,
  label,
  ...field,
});
/**
 * The identifier is the key under which the record keeps the step's times, so 'Plan' is found
 * again as PlanStep. As more is spread last, it can replace anything set here, even the fields.
 */
const step = (name: string, field: Field, more: Partial<Field> = {}): Field => ({
  type: FieldType.Step,
  identifier: `${name}Step`,
  label: name,
  fields: [field],
  ...more,
});
const stepper = (label: string, fields: Field[], more: Partial<Field> = {}): Field => ({
  type: FieldType.Stepper,
  label,
  fields,
  ...more,
});

/** Four steps, the last two in a stepper of their own. */
const work = (more: Partial<Field> = {}, first: Partial<Field> = {}) =>
  stepper(
    'Work',
    [
      step('Plan', text('plan', { isRequired: true }), first),
      step('Dig', text('dig'), { showIf: "plan != 'nothing'" }),
      stepper('Finish', [step('Fill', text('fill', { autofill: "'earth'" })), step('Clean', text('clean'))]),
    ],
    more,
  );

/**
 * All three transitions begin in Start, but they differ in what the tests need. Send is offered at
 * the end of the steps and is validated, Keep is validated too but shows from the first step on,
 * and Draft shows as early and skips validation.
 */
function inSection(...fields: Field[]): Definition {
  const transitions = [
    { source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' },
    { source: 'Start', target: 'Start', action: 'Keep', actionLabel: 'Keep', hasPersistentVisibility: true },
    {
      ...{ source: 'Start', target: 'Start', action: 'Draft', actionLabel: 'Draft' },
      hasPersistentVisibility: true,
      validate: false,
    },
  ];
  const settings = { isNavigationEnabled: true };
  return {
    identifier: 'visit',
    settings,
    fields: [{ type: FieldType.Section, transitions, fields }],
  };
}

/**
 * Without exact, a name also matches as part of a longer one, so 'Dig' would find 'Dig deep' as
 * well.
 */
const heading = (name: string) => page.getByRole('heading', { name, exact: true });
const entry = (name: string) => page.getByRole('listitem').getByRole('button', { name });

describe('The steps of a form', () => {
  // The width of 1200 puts the list of sections beside the form, where its entries can be clicked
  // directly. The returned function runs after each test and sets the narrow size again.
  beforeEach(async () => {
    await page.viewport(1200, 900);
    return () => page.viewport(414, 896);
  });

  it('hold nobody up with what the record answers already', async () => {
    const last = step('Sign', text('sign', { isRequired: true }));
    last.fields!.push(
      { ...text('tools', { isRequired: true }), type: FieldType.Repeat, fields: [text('name')] },
      text('representative', { isRequired: true, showIf: "sign != 'Ann'" }),
      text('place', { isRequired: true, autofill: "'here'" }),
    );
    // None of the required fields in the unopened step may block: sign and tools are answered
    // here, representative is hidden because sign is 'Ann', and place is left to its autofill.
    const record = { dig: 'deep', sign: 'Ann', tools: [{ name: 'Spade' }] };
    const { page: host } = await showForm(inSection(stepper('Work', [step('Dig', text('dig')), last])), {
      record,
    });
    await press('Keep');
    expect(host.submissions).toHaveLength(1);
  });

  it('follow one another, also into inner steppers, past the hidden ones', async () => {
    const { page: host } = await showForm(inSection(work()));
    // This answer makes the showIf of Dig false, so the next step after Plan is Fill, the first
    // one inside the inner stepper.
    await write('plan', 'nothing');
    expect(host.record()['fill']).toBeUndefined();
    await press('action_next');
    await expect.element(heading('Fill')).toBeVisible();
    await expect.element(heading('Finish')).toBeVisible();
    // The rules of a step's fields begin when the user first comes to it.
    await expect.poll(() => host.record()['fill']).toBe('earth');
    await press('action_back');
    await expect.element(heading('Plan')).toBeVisible();
    // The times come from the clock, so the test can only ask for strings. Fill was left by going
    // back, and that counts as completed too.
    const times = { _lastViewedAt: expect.any(String), _lastCompletedAt: expect.any(String) };
    expect(host.record()).toMatchObject({ PlanStep: times, FillStep: times });
    // A step that was passed over because it is hidden leaves no trace in the record.
    expect(host.record()).not.toHaveProperty('DigStep');
  });

  it.each([
    ['beside the form', 1200],
    ['in a drawer', 414],
  ])('leave the list of sections at its start until the user goes on, %s', async (_, width) => {
    await page.viewport(width, 900);
    // In the narrow case this opens the drawer and, called again, closes it. In the wide case it
    // does nothing, so both cases can share the same sequence of calls.
    const toggleList = async () => {
      if (width < 1018) await page.getByRole('button', { name: /form_navigation_label/ }).click();
    };
    // Thirty groups ahead of the steps make the list longer than the window is high. The entry of
    // the current step then lies far down, and seeing 'Part 0' proves that the list has not
    // scrolled to it.
    const groups = Array.from({ length: 30 }, (_, index) => ({
      type: FieldType.Group,
      label: `Part ${index}`,
      fields: [text(`part ${index}`)],
    }));
    await showForm(inSection(...groups, work({}, { fields: [text('plan')] })));
    await toggleList();
    await expect.element(entry('Plan')).toHaveAttribute('aria-current');
    await expect.element(entry('Part 0')).toBeInViewport();
    await toggleList();
    await press('action_next');
    // Going on is what permits the list to scroll: the entry of Dig, behind all thirty groups,
    // must now be in view.
    await toggleList();
    await expect.element(entry('Dig')).toBeInViewport();
  });

  it('take the focus when they are picked in the list', async () => {
    await showForm(inSection(work()));
    await entry('Clean').click();
    await expect.element(heading('Clean')).toBeVisible();
    // The focus may arrive later than the heading, hence the poll. The search goes upwards from
    // the focused element to the step around it, so it does not matter which element inside the
    // step has the focus.
    await expect.poll(() => document.activeElement?.closest('kn-step')?.textContent).toContain('Clean');
  });

  it('are picked in the list also where a variation asks them in another way', async () => {
    // With plan at 'deep' the step is called 'Dig deep'. The entry is still found by 'Dig', as
    // entry matches parts of a name.
    const variations = [{ condition: "plan == 'deep'", label: 'Dig deep' }];
    const steps = [step('Plan', text('plan')), step('Dig', text('dig'), { variations })];
    await showForm(inSection(stepper('Work', steps)));
    await write('plan', 'deep');
    await entry('Dig').click();
    await expect.element(heading('Dig deep')).toBeVisible();
  });

  it('offer only some actions before the last', async () => {
    await showForm(inSection(work()));
    // Hiding Dig leaves Plan, Fill and Clean, so pressing next twice reaches the last step.
    await write('plan', 'nothing');
    const send = page.getByRole('button', { name: 'Send' });
    await expect.element(send).not.toBeInTheDocument();
    await press('action_next');
    await press('action_next');
    await expect.element(send).toBeVisible();
    await press('action_back');
    await expect.element(send).not.toBeInTheDocument();
  });

  it('keep the user where something is missing, if they are required', async () => {
    const { page: host } = await showForm(inSection(work({ isRequired: true })));
    // In a required stepper the entries behind an unfinished step can't be picked. Plan has no
    // answer yet, so Dig is closed.
    await expect.element(entry('Dig')).toBeDisabled();
    await press('action_next');
    await expect.element(page.getByText('validator_value_required')).toBeVisible();
    await expect.element(entry('Plan')).toHaveClass('error');
    // The failed attempt to go on must not count as completing the step.
    expect(host.record()['PlanStep']).not.toHaveProperty('_lastCompletedAt');
    await write('plan', 'deep');
    // The mark goes as soon as the answer is there, before the user tries to go on again.
    await expect.element(entry('Plan')).not.toHaveClass('error');
    await press('action_next');
    await expect.element(heading('Dig')).toBeVisible();
  });

  it('are as closed as before after a draft that could not be stored', async () => {
    const { page: host } = await showForm(
      inSection(work({ isRequired: true }), text('later', { isRequired: true })),
    );
    await press('Draft');
    // Cancelling plays the part of a host that could not store the draft. Neither the empty plan
    // nor the empty later may be reported after that, since Draft asked for no validation.
    host.submissions[0].cancel();
    await expect.element(page.getByText('validator_value_required')).not.toBeInTheDocument();
    await expect.element(page.getByText('form_error_transition_invalid')).not.toBeInTheDocument();
    // The skipped validation held for the draft alone: going on still finds plan empty and stays
    // on the step.
    await press('action_next');
    await expect.element(page.getByText('validator_value_required')).toBeVisible();
    await expect.element(heading('Plan')).toBeVisible();
  });

  it('hold back the actions until each stepper that shows is at its end', async () => {
    const two = (name: string, more: Partial<Field> = {}) =>
      stepper(name, [step(`${name} 1`, text(`${name} a`)), step(`${name} 2`, text(`${name} b`))], more);
    // The autofilled 'both' lets the second stepper show from the start.
    const kind = text('kind', { autofill: "'both'" });
    await showForm(inSection(kind, two('One'), two('Two', { showIf: "kind == 'both'" })));
    const send = page.getByRole('button', { name: 'Send' });
    const next = page.getByRole('button', { name: 'action_next' });
    // Both steppers offer a next button at this point, and the first one belongs to One.
    await next.first().click();
    await expect.element(heading('One 2')).toBeVisible();
    await expect.element(send).not.toBeInTheDocument();
    // Hiding Two leaves One as the single stepper, and that is at its end, so Send appears.
    // Showing Two again takes it away.
    await write('kind', 'one');
    await expect.element(send).toBeVisible();
    await write('kind', 'both');
    await expect.element(send).not.toBeInTheDocument();
    // No first() is needed here: One is at its last step and has no next button any more, so the
    // locator finds just that of Two.
    await next.click();
    await expect.element(send).toBeVisible();
  });

  it('lead back to the one in which something is missing, but not for an action that needs it not', async () => {
    const { page: host } = await showForm(inSection(work()));
    // This stepper is not required, so it can be walked to its end with plan still empty. The gap
    // comes up when Send validates.
    for (const next of ['Dig', 'Fill', 'Clean']) {
      await press('action_next');
      await expect.element(heading(next)).toBeVisible();
    }
    await press('Send');
    await expect.element(heading('Plan')).toBeVisible();
    // The accessible name of the group joins label and message, so one query checks the place of
    // the focus and the reason for it.
    await expect.element(page.getByRole('group', { name: 'plan: validator_value_required' })).toHaveFocus();
    await entry('Clean').click();
    await expect.element(heading('Clean')).toBeVisible();
    // Plan is still empty, but Draft has validate set to false. It is submitted and the user stays
    // on Clean.
    await press('Draft');
    await expect.poll(() => host.submissions.length).toBe(1);
    await expect.element(heading('Clean')).toBeVisible();
    await expect.element(heading('Plan')).not.toBeInTheDocument();
  });

  it('lead to what is wrong with one as a whole', async () => {
    // The expression reads plan, which no field of this form answers, so the rule fails at once.
    // It belongs to the step itself and not to a field, and its message appears on the group of
    // the stepper.
    const rule = { type: ValidatorType.Expression, value: 'plan', message: 'Plan or dig' };
    await showForm(inSection(stepper('Work', [step('Dig', text('dig'), { validators: [rule] })])));
    await press('Send');
    await expect.element(page.getByRole('group', { name: 'Work: Plan or dig' })).toHaveFocus();
  });

  it('lead also to one that nobody has opened yet', async () => {
    const lines = ['city'];
    const address: Field = {
      type: FieldType.Address,
      label: 'Site',
      visibleFields: lines,
      requiredFields: lines,
    };
    const steps = [step('Dig', text('dig')), step('Rest', text('rest')), step('Go', address)];
    await showForm(inSection(stepper('Work', steps, { isRequired: true })));
    // Keep is validated and shows before the last step, so it can be pressed on Dig while Go, with
    // its missing city, was never opened. The user is taken past Rest straight to it.
    await press('Keep');
    await expect.element(heading('Go')).toBeVisible();
    await expect.element(page.getByRole('group', { name: 'Site: validator_value_required' })).toHaveFocus();
  });

  it('open where the user left them, and note only what was reached', async () => {
    const at = (minute: number) => ({ _lastViewedAt: `2024-02-29T10:0${minute}:00.000+00:00` });
    // The latest view decides where the form opens: Plan at minute 2 wins over Dig at 1 and Fill
    // at 0.
    const record = { PlanStep: at(2), DigStep: at(1), FillStep: at(0) };
    await showForm(inSection(work({ isRequired: true })), { record });
    await expect.element(heading('Plan')).toBeVisible();
    // Plan is required and unanswered, so this click moves nobody, and the time of Dig stays as it
    // was.
    await entry('Dig').click();
    await expect.element(entry('Plan')).toHaveAttribute('aria-current');
    expect(record).toMatchObject({ PlanStep: at(2), DigStep: at(1), FillStep: at(0) });

    // With minute 3 Dig is now the latest, and the same record opens there.
    await showForm(inSection(work()), { record: { ...record, DigStep: at(3) } });
    await expect.element(heading('Dig')).toBeVisible();
  });

  it('are open in a draft as far as the user had come', async () => {
    const at = (minute: number) => `2024-02-29T10:0${minute}:00.000+00:00`;
    // Plan is answered and completed and Dig was seen before. The form opens on Plan, the later
    // view, yet Dig can be picked without pressing next first.
    const record = {
      plan: 'deep',
      PlanStep: { _lastViewedAt: at(2), _lastCompletedAt: at(2) },
      DigStep: { _lastViewedAt: at(1) },
    };
    await showForm(inSection(work({ isRequired: true })), { record });
    await expect.element(heading('Plan')).toBeVisible();
    await entry('Dig').click();
    await expect.element(heading('Dig')).toBeVisible();
  });

  it('open on the first that shows', async () => {
    // Plan never shows here. Dig does, because an unanswered plan also differs from 'nothing'.
    await showForm(inSection(work({}, { showIf: 'false' })));
    await expect.element(heading('Dig')).toBeVisible();
  });

  it('are groups once their stage is over', async () => {
    // The transitions of the section start in Start, while the record is already in Sent. The
    // answer of the second step is then visible without going there.
    const history = [{ state: 'Start', action: 'Send' }];
    const record = { dig: 'two metres', _state: 'Sent', _history: history };
    await showForm(inSection(work()), { record });
    await expect.element(page.getByText('two metres')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'action_next' })).not.toBeInTheDocument();
  });
});
