/*
 * Turns each stated rule into an Angular validator that reports a message. `createValidators` maps
 * the rules one by one, drops those that yield nothing, and reverses the rest. Rules on the value
 * alone go to `ValidatorFunctions`, while those that need the current time or other answers go to
 * `FormValidators` with the factories for scope and context. A rule that yields no validator
 * leaves the others in force.
 */
import { Service, inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { FieldValidator, ValidatorType } from '@sdk';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { measure } from '@library/foundation/validators/measure';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { CreateContext, CreateScope, FormValidators } from './form-validators';

const { Min, Max, MinLength, MaxLength, Pattern, Alphanumeric, LettersOnly, Email, Website } = ValidatorType;

/** Without a value they limit nothing. */
const limits = [Min, Max, MinLength, MaxLength];
/** What is said where the author of a rule says nothing: without a word nobody finds out what to change. */
const usualMessages: Partial<Record<ValidatorType, string>> = {
  [Alphanumeric]: SharedTermsTK.ValidatorInvalidCharacters,
  [LettersOnly]: SharedTermsTK.ValidatorInvalidCharacters,
  [Email]: SharedTermsTK.ValidatorInvalidEmail,
  [Website]: SharedTermsTK.ValidatorInvalidWebsite,
};

/** Turns the rules that a definition states into validators. */
@Service()
export class ValidatorBuilder {
  private readonly formValidators = inject(FormValidators);
  private readonly text = injectText();

  /** The first rule comes last: of several that fail, the message of the last validator stays. */
  createValidators(
    rules: readonly FieldValidator[] = [],
    createScope: CreateScope,
    createContext: CreateContext,
  ): ValidatorFn[] {
    // Angular runs all validators of a control and merges their errors, a later one overwriting
    // the same key. Rules with the messages few, many, never are therefore handed over as never,
    // many, few, and a value that breaks the first and the last reports few.
    return rules
      .map((rule) => this.createValidator(rule, createScope, createContext))
      .filter((validator) => validator !== undefined)
      .reverse();
  }

  private createValidator(
    rule: FieldValidator,
    createScope: CreateScope,
    createContext: CreateContext,
  ): ValidatorFn | undefined {
    const { type, value = '' } = rule;
    // An empty limit would otherwise count as a number: `Number('')` is 0, and a greatest length
    // of 0 would refuse any text. A stated limit of 0 is not equal to the empty string and stays
    // in force.
    if (limits.includes(type) && value === '') return undefined;
    // `||` rather than `??`, so that an empty message is replaced as well.
    const message = rule.message || this.text(usualMessages[type] ?? SmartFormsTK.FormFieldErrorInvalid);
    switch (type) {
      case Min:
        // `measure` lets the limit and the answer be compared when they are dates, times or
        // amounts, not just numbers.
        return ValidatorFunctions.min(value, message, measure);
      case Max:
        return ValidatorFunctions.max(value, message, measure);
      case MinLength:
        // The limit may be stated as text, so '2' becomes 2.
        return ValidatorFunctions.minLength(Number(value), message);
      case MaxLength:
        return ValidatorFunctions.maxLength(Number(value), message);
      case Pattern:
        return patternRule(value, message);
      case Alphanumeric:
        return ValidatorFunctions.alphanumeric(message);
      case LettersOnly:
        return ValidatorFunctions.lettersOnly(message);
      case Email:
        return ValidatorFunctions.email(message);
      case Website:
        return ValidatorFunctions.website(message);
      case ValidatorType.AfterNow:
        return this.formValidators.afterNow(createContext, message);
      case ValidatorType.BeforeNow:
        return this.formValidators.beforeNow(createContext, message);
      case ValidatorType.Expression:
      // Both kinds are evaluated the same way; what they can read depends on the scope and context
      // that the caller's factories supply. The value may be a number and is made text for the
      // parser.
      case ValidatorType.ItemExpression:
        return this.formValidators.expression(
          createScope,
          createContext,
          ExpressionFunctions,
          `${value}`,
          message,
        );
      case ValidatorType.Required:
        // The field itself says so.
        return undefined;
    }
  }
}

/**
 * Compiles the pattern once, when the validator is built. `RegExp` throws on something like '(',
 * and uncaught that would end the mapping in `createValidators` and leave the field with none of
 * its rules. Nothing is anchored here: 'b+$' accepts 'ab' because the match may start anywhere.
 */
function patternRule(pattern: string | number, message: string): ValidatorFn | undefined {
  try {
    return ValidatorFunctions.pattern(new RegExp(`${pattern}`), message);
  } catch (error) {
    console.warn(`ValidatorBuilder.createValidators: pattern '${pattern}' is invalid and not checked`, error);
    return undefined;
  }
}
