/*
 * Runs a small form of two sections under KnFormDebugger and checks that validation mode, state,
 * roles and workflow act on it. `open` provides one debugger under three tokens, so whoever
 * injects any of them gets the instance that the test changes. Writes to state or workflow go
 * through the form data setter, which starts the scenario again and registers anew; a test has to
 * await `settle` before it looks at the result.
 */
import { FieldType, FormData } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { ValidationMode } from '@library/foundation/forms/validation-mode';
import { ScopeManager } from '../scope/scope-manager';
import { Scenario } from '../testing/scenario';
import { FormDebugger } from './form-debugger';
import { KnFormDebugger } from './kn-form-debugger';

/** A form of two sections, of which the second is for leads in the state "Review". */
async function open() {
  const section = (source: string, role: string, identifier: string) => ({
    type: FieldType.Section,
    role,
    transitions: [{ source, target: 'Review', action: 'Go' }],
    fields: [{ type: FieldType.Text, identifier, isRequired: true }],
  });
  const form = await Scenario.open(
    [section('Start', 'Nurse', 'name'), section('Review', 'Lead', 'opinion')],
    {
      roles: ['Nurse'],
      providers: [
        KnFormDebugger,
        { provide: FormDebugger, useExisting: KnFormDebugger },
        { provide: ContextProvider, useExisting: KnFormDebugger },
      ],
    },
  );
  const formDebugger = form.injector.get(KnFormDebugger);
  const scopeManager = form.injector.get(ScopeManager);
  // Called again after each restart, so that `rootControl` is read afresh from the scope manager
  // and the validation mode reaches the controls of that start.
  const register = () =>
    formDebugger.register(
      {
        definition: form.definition,
        rootControl: scopeManager.control,
        get formData() {
          return form.record;
        },
        set formData(record: FormData) {
          void form.start(record).then(register);
        },
      },
      scopeManager,
    );
  register();
  return { form, formDebugger };
}

describe('A form under its debugger', () => {
  it('checks what it is told to check', async () => {
    const { form, formDebugger } = await open();
    // The mode is On from the start, so the first write of Off is already a change. The last mode
    // stays in force, which is why Go can be taken with the name still empty.
    const errors = [ValidationMode.Off, ValidationMode.On, ValidationMode.ExcludeRequired].map((mode) => {
      formDebugger.validation = mode;
      return form.errorOf('name');
    });
    expect(errors).toEqual([null, 'Required, please complete', null]);
    expect(await form.take('Go')).toBeDefined();
  });

  it('stands in any state, for any role', async () => {
    const { form, formDebugger } = await open();
    expect([formDebugger.formStates, formDebugger.formRoles]).toEqual([
      ['Start', 'Review'],
      ['Nurse', 'Lead'],
    ]);
    // Writing the roles restarts nothing by itself; the write of the state after it does, and the
    // form then opens with both.
    formDebugger.roles = ['Lead'];
    formDebugger.state = 'Review';
    await form.settle();
    expect([form.isVisible('name'), form.isVisible('opinion')]).toEqual([false, true]);
  });

  it('opens every section without a workflow, on a new record', async () => {
    const { form, formDebugger } = await open();
    formDebugger.roles = ['Nurse', 'Lead'];
    const { id } = form.record;
    formDebugger.enableWorkflow = false;
    await form.settle();
    expect([form.isEnabled('name'), form.isEnabled('opinion'), form.actions]).toEqual([true, true, []]);
    expect(form.record.id).not.toBe(id);
  });
});
