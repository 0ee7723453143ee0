import { InjectionToken } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { FormData } from '@sdk';
import { ValidationMode } from '@library/foundation/forms/validation-mode';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import type { ScopeManager } from '../scope/scope-manager';

/** A form as its debugger sees it. */
export interface DebuggedForm {
  /** Writing it starts the form anew. */
  formData: FormData;
  readonly definition: RuntimeDefinition;
  readonly rootControl: AbstractControl;
}

/** Runs a form outside its normal rules; a host that wants that provides one beside the form. */
export interface FormDebugger {
  readonly enableWorkflow: boolean;
  readonly validation: ValidationMode;
  register(form: DebuggedForm, scopeManager: ScopeManager): void;
  /** Applies the validation mode to a tree of controls, by default to the whole form. */
  updateValidators(control?: AbstractControl): void;
}

export const FormDebugger = new InjectionToken<FormDebugger>('FormDebugger');
