import { InjectionToken } from '@angular/core';
import type { ConditionEvaluator } from './condition-evaluator';

/** Nobody who signs in asks for a condition: the expression language loads later. */
export const Conditions = new InjectionToken<Pick<ConditionEvaluator, 'isMet'>>('Conditions');
