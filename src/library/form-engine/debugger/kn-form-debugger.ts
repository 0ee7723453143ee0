/*
 * Lets a host change the state, roles, validation and workflow of a running form. `register` hands
 * over the form and its scope manager and has to come first: until then, writes to state or
 * workflow are dropped. State and workflow take effect by writing the form data, which starts the
 * form anew, validation by exchanging the validators of the existing controls, and roles through
 * the context that `get` answers.
 */
import { Service, inject } from '@angular/core';
import { AbstractControl, ValidatorFn } from '@angular/forms';
import { ContextProvider, HostContext } from '@library/foundation/expressions/context-provider';
import { controlIterator } from '@library/foundation/forms/control-iterator';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ValidationMode, ValidatorSet } from '@library/foundation/forms/validation-mode';
import { RuntimeTransition } from '@library/data/runtime-definition';
import { ScopeManager } from '../scope/scope-manager';
import { DebuggedForm, FormDebugger } from './form-debugger';

/** Also stands in for the context provider of the form, so that the user can hold other roles there. */
@Service({ autoProvided: false })
export class KnFormDebugger implements FormDebugger, ContextProvider {
  /**
   * Skips its own injector, where this class may itself be provided as ContextProvider and would
   * ask for itself.
   */
  private readonly contextProvider = inject(ContextProvider, { skipSelf: true });
  private form?: DebuggedForm;
  private scopeManager?: ScopeManager;
  private isWorkflowEnabled = true;
  private validationMode = ValidationMode.On;

  /** What the host can offer to choose from. */
  formRoles: string[] = [];
  formTransitions: RuntimeTransition[] = [];
  formStates: string[] = [];
  roles?: string[];

  get enableWorkflow(): boolean {
    return this.isWorkflowEnabled;
  }

  /** Starts the form on a new record. */
  set enableWorkflow(isEnabled: boolean) {
    if (!this.form || isEnabled === this.isWorkflowEnabled) return;
    // Changed before the form data, because writing those starts the form anew and whoever reads
    // the flag meanwhile needs the new value.
    this.isWorkflowEnabled = isEnabled;
    this.form.formData = FormFunctions.amendFormData({}, this.form.definition);
  }

  get validation(): ValidationMode {
    return this.validationMode;
  }

  set validation(mode: ValidationMode) {
    if (mode === this.validationMode) return;
    this.validationMode = mode;
    this.updateValidators();
  }

  get state(): string | null {
    return this.form?.formData._state ?? null;
  }

  set state(state: string | null) {
    if (!this.form || state === this.state) return;
    this.form.formData = { ...this.form.formData, _state: state ?? undefined };
  }

  register(form: DebuggedForm, scopeManager: ScopeManager): void {
    const { definition } = form;
    this.form = form;
    this.scopeManager = scopeManager;
    this.updateValidators();
    this.formRoles = definition.roles;
    this.formTransitions = FormFunctions.getTransitions(definition);
    this.formStates = FormFunctions.getStates(definition);
  }

  get(): HostContext {
    const context = this.contextProvider.get();
    const { user } = context;
    // An empty list of roles counts as a choice and leaves the user without any; undefined keeps
    // the roles of the outer provider, whose context is copied and not changed.
    return this.roles && user ? { ...context, user: { ...user, roles: this.roles } } : context;
  }

  updateValidators(control = this.form?.rootControl): void {
    if (!control) return;
    for (const each of controlIterator<AbstractControl>(control)) {
      each.setValidators(this.rulesOf(each) ?? null);
      // New validators count only once the validity is computed again. Each control visited does
      // that for itself, without updating its parents or notifying listeners.
      each.updateValueAndValidity({ onlySelf: true, emitEvent: false });
    }
  }

  private rulesOf(control: AbstractControl): ValidatorFn[] | undefined {
    if (this.validation === ValidationMode.Off) return undefined;
    const set = this.validation === ValidationMode.On ? ValidatorSet.Initial : ValidatorSet.RequiredExcluded;
    return this.scopeManager?.getValidatorFn(control, set);
  }
}
