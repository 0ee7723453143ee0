import { Service, inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { FieldValidator, ValidatorType } from '@sdk';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { measure } from '@library/foundation/validators/measure';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { CreateContext, CreateScope, FormValidators } from './form-validators';

/** Turns the rules that a definition states into validators. */
@Service()
export class ValidatorBuilder {
  private readonly formValidators = inject(FormValidators);

  /** The first rule comes last: of several that fail, the message of the last validator stays. */
  createValidators(
    rules: readonly FieldValidator[] = [],
    createScope: CreateScope,
    createContext: CreateContext,
  ): ValidatorFn[] {
    return rules
      .map((rule) => this.createValidator(rule, createScope, createContext))
      .filter((validator) => validator !== undefined)
      .reverse();
  }

  private createValidator(
    { type, value, message = '' }: FieldValidator,
    createScope: CreateScope,
    createContext: CreateContext,
  ): ValidatorFn | undefined {
    switch (type) {
      case ValidatorType.Min:
        return ValidatorFunctions.min(toLimit(value), message, measure);
      case ValidatorType.Max:
        return ValidatorFunctions.max(toLimit(value), message, measure);
      case ValidatorType.MinLength:
        return ValidatorFunctions.minLength(Number(value), message);
      case ValidatorType.MaxLength:
        return ValidatorFunctions.maxLength(Number(value), message);
      case ValidatorType.Pattern:
        return patternRule(value, message);
      case ValidatorType.Alphanumeric:
        return ValidatorFunctions.alphanumeric(message);
      case ValidatorType.LettersOnly:
        return ValidatorFunctions.lettersOnly(message);
      case ValidatorType.Email:
        return ValidatorFunctions.email(message);
      case ValidatorType.Website:
        return ValidatorFunctions.website(message);
      case ValidatorType.AfterNow:
        return this.formValidators.afterNow(createContext, message);
      case ValidatorType.BeforeNow:
        return this.formValidators.beforeNow(createContext, message);
      case ValidatorType.Expression:
      case ValidatorType.ItemExpression:
        return this.formValidators.expression(
          createScope,
          createContext,
          ExpressionFunctions,
          `${value ?? ''}`,
          message,
        );
      case ValidatorType.Required:
        // The field itself says so.
        return undefined;
    }
  }
}

/** A day or a time stays a text. */
const toLimit = (value: FieldValidator['value'] = NaN) =>
  Number.isNaN(Number(value)) ? value : Number(value);

function patternRule(pattern: FieldValidator['value'] = '', message: string): ValidatorFn | undefined {
  try {
    return ValidatorFunctions.pattern(new RegExp(`${pattern}`), message);
  } catch (error) {
    console.warn(`ValidatorBuilder.createValidators: pattern '${pattern}' is invalid and not checked`, error);
    return undefined;
  }
}
