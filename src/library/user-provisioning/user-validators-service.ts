/*
 * Checks what is entered about users, partly at once and partly by asking the platform whether a
 * name or an address is taken. The immediate checks go through `rule`, which supplies the message.
 * The asynchronous ones go through `unique`, which pauses for more typing and then calls
 * `isUsernameDuplicate` or `isEmailDuplicate`. A failed or late answer counts as not taken, so an
 * unreachable platform does not block a form. The pause is cut short by `checksAwaited`, which
 * `isValidOnceSettled` fires when somebody waits for the outcome.
 */
import { Service, inject } from '@angular/core';
import { AbstractControl, AsyncValidatorFn, ValidationErrors, ValidatorFn } from '@angular/forms';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Regexps } from '@library/foundation/regexps';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { maxPasswordLength, minPasswordLength } from '@library/inputs/password/password-length';
import { ErrorType, ensureKnError, patience } from '@sdk';
import { Observable, from, map, of, raceWith, switchMap, take, timeout, timer } from 'rxjs';
import { ProvisioningAsyncValidatorDebounce } from './async-validator-debounce';
import { UserProvisioningTK } from './dictionary';
import { UserInfoControlKey } from './user-keys';
import { UserProvisioningProvider } from './user-provisioning-provider';
import { checksAwaited } from './valid-once-settled';

const { compose, custom, email, isEmpty, maxLength, minLength, pattern, required } = ValidatorFunctions;

type Row = Partial<Record<string, unknown>>;

/** The rules of users' fields. Each says what is wrong in the language of the moment. */
@Service()
export class UserValidatorsService {
  private readonly provider = inject(UserProvisioningProvider);
  private readonly debounce = inject(ProvisioningAsyncValidatorDebounce);
  private readonly text = injectText();

  readonly fieldIsRequired = this.rule(required, SharedTermsTK.ValidatorValueRequired);
  readonly passwordIsRequired = this.fieldIsRequired;
  readonly usernameIsValid = this.rule(
    (message) => pattern(Regexps.REGEXP_USERNAME, message),
    SharedTermsTK.ValidatorInvalidCharacters,
  );
  readonly emailIsValid = this.rule(email, SharedTermsTK.ValidatorInvalidEmail);
  readonly rolesAtLeastOne = this.rule(
    (message) => minLength(1, message),
    UserProvisioningTK.UserInviteValidatorMinOneRole,
  );
  readonly passwordMinLength = this.rule(
    (message) => minLength(minPasswordLength, message),
    CommonTK.CreatePasswordErrorMinLength12,
  );
  readonly passwordMaxLength = this.rule(
    (message) => maxLength(maxPasswordLength, message),
    CommonTK.CreatePasswordErrorMaxLength256,
  );
  readonly files = this.rule(
    (message) => minLength(1, message),
    UserProvisioningTK.UserInviteValidatorMinOneUser,
  );
  /**
   * Reads `files` while the fields are being set up, so it has to stay below it.
   */
  readonly users: ValidatorFn = compose([
    this.files,
    this.rule(
      (message) => areDistinct(UserInfoControlKey.Username, message),
      UserProvisioningTK.UserUniqueUsernameValidator,
    ),
    this.rule(
      (message) => areDistinct(UserInfoControlKey.Email, message),
      UserProvisioningTK.UserUniqueEmailValidator,
    ),
  ])!;

  readonly existingUsernameAsyncValidator = this.unique(
    (username, id) => this.isUsernameDuplicate(username, id),
    UserProvisioningTK.UserUniqueUsernameValidator,
  );
  readonly existingEmailAsyncValidator = this.unique(
    (email, id) => this.isEmailDuplicate(email, id),
    UserProvisioningTK.UserUniqueEmailValidator,
  );

  /** Without an answer a name counts as free. */
  async isUsernameDuplicate(username: string, id?: string): Promise<boolean> {
    try {
      // The record being edited may keep its own name: with the id '7', finding user '7' gives
      // false and finding user '9' gives true. Without an id, whoever is found makes the name
      // taken.
      return (await this.provider.getUserByUsername(username)).id !== id;
    } catch (error) {
      return noteFailure(error);
    }
  }

  /** The address of a stored user is the platform's business. */
  async isEmailDuplicate(email: string, id?: string): Promise<boolean> {
    if (id) return false;
    try {
      return await this.provider.checkEmail(email);
    } catch (error) {
      return noteFailure(error);
    }
  }

  private rule(create: (message: string) => ValidatorFn, key: string): ValidatorFn {
    // Building the validator at each run, not once when the field is set up, lets an open form
    // follow a change of language.
    return (control) => create(this.text(key))(control);
  }

  /**
   * The time limit counts from the start, pause included: after a full pause
   * `patience.dispensable` is left for the answer, and more if the pause was cut short. `take(1)`
   * keeps a later signal of `checksAwaited` from asking a second time.
   */
  private unique(isTaken: (value: string, id?: string) => Promise<boolean>, key: string): AsyncValidatorFn {
    return (control): Observable<ValidationErrors | null> => {
      const { value } = control as { value: string };
      // Nothing entered means nothing to look up, so no request is sent.
      if (isEmpty(value)) return of(null);
      // Whatever is typed meanwhile starts anew.
      return timer(this.debounce).pipe(
        raceWith(checksAwaited),
        take(1),
        switchMap(() => from(isTaken(value, idBeside(control)))),
        // The platform checks names again when it stores them.
        timeout({ each: this.debounce + patience.dispensable, with: () => of(false) }),
        map((taken) => (taken ? { message: this.text(key) } : null)),
      );
    };
  }
}

/** The identifier of the record that a control belongs to. */
const idBeside = ({ parent }: AbstractControl): string | undefined =>
  (parent?.get(UserInfoControlKey.Id)?.value as string | null) ?? undefined;

function areDistinct(key: UserInfoControlKey, message: string): ValidatorFn {
  return custom((rows) => {
    // Rows not yet filled in are left out, or two of them would count as duplicates. Thus 'ann',
    // '' and 'ann' leave two values but a set of one, and the rule fails.
    const values = (rows as Row[]).map((row) => row[key]).filter((value) => !isEmpty(value));
    return new Set(values).size === values.length;
  }, message);
}

function noteFailure(error: unknown): false {
  const { message, type } = ensureKnError(error);
  // A free name is answered with the type `NotFound`, which is no trouble; only failures of an
  // unknown type are worth a warning.
  if (type === ErrorType.Unknown)
    console.warn(`UserValidatorsService: a name could not be checked: ${message}`);
  return false;
}
