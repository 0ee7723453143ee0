import { Type } from '@angular/core';
import { SettlingQueue } from '../behaviours/settling-queue';
import { DrawingQueue } from '../drawing/drawing-queue';
import { LateAnswers } from '../field-node/late-answers';
import { FormRevisionService } from '../revisions/form-revision-service';
import { FormValidators } from '../scope/form-validators';
import { ScopeManager } from '../scope/scope-manager';
import { ValidatorBuilder } from '../scope/validator-builder';
import { WorkflowService } from '../workflow/workflow-service';
import { FormService } from './form-service';

/** What each form has of its own. A field in reach of all of them belongs to a form. */
export const FormServiceProviders: Type<unknown>[] = [
  ScopeManager,
  FormService,
  FormValidators,
  ValidatorBuilder,
  WorkflowService,
  FormRevisionService,
  SettlingQueue,
  DrawingQueue,
  LateAnswers,
];
