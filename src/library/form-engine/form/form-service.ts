/*
 * Holds the state of one form: its definition, the fields that the user's roles open, the host's
 * display choices and the work still running. `init` fills the set of granted fields that the two
 * grant checks read, so until it has run they refuse every field. Tokens, host configuration and
 * the disabled flag are signals, so whoever reads them in a reactive context follows their
 * changes; the definition and the granted set are plain members and notify nobody.
 */
import { Injector, Service, inject, signal } from '@angular/core';
import { DefinitionSettings, FieldType, FormStyle } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { LocationProviderType } from '@library/foundation/location/location-provider-type';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { originalField } from '../definition/original-field';
import { userRoles } from './user-roles';

/** How the host wants a form to look. */
export interface FormConfiguration {
  hideLabel?: boolean;
  optionalSubmitButtonLabel?: string;
  optionalCancelButtonLabel?: string;
}

/** What one form knows about itself: its definition, who may see what, and whether it is busy. */
@Service({ autoProvided: false })
export class FormService {
  private readonly contextProvider = inject(ContextProvider);
  private readonly themeProvider = inject(ThemeProvider, { optional: true });
  private readonly injector = inject(Injector);
  private readonly tokens = signal<ReadonlySet<string>>(new Set());
  private readonly hostConfiguration = signal<FormConfiguration>({});
  private readonly isDisabled = signal(false);
  private grantedFields = new Set<RuntimeField>();
  private runtimeDefinition?: RuntimeDefinition;

  /** One for each upload, lookup or submission that has not ended yet. */
  readonly tokensInProgress = this.tokens.asReadonly();

  get definition(): RuntimeDefinition | undefined {
    return this.runtimeDefinition;
  }

  get definitionSettings(): DefinitionSettings {
    return this.definition?.settings ?? {};
  }

  get definitionIdentifier(): string | undefined {
    return this.definition?.identifier;
  }

  get configuration(): FormConfiguration {
    return this.hostConfiguration();
  }

  set configuration(configuration: FormConfiguration | null | undefined) {
    // Null and undefined become an empty object, so readers never have to check for a missing
    // configuration.
    this.hostConfiguration.set(configuration ?? {});
  }

  get style(): FormStyle {
    return (this.themeProvider?.theme['formStyle'] as FormStyle | undefined) ?? FormStyle.Summary;
  }

  get disabled(): boolean {
    return this.isDisabled();
  }

  /** Whether the user sees maps. The service behind them is asked for where a form has a place alone. */
  get hasMaps(): boolean {
    return this.injector.get(LocationProvider, null)?.type === LocationProviderType.Google;
  }

  get inProgress(): boolean {
    return this.tokensInProgress().size > 0;
  }

  init(definition: RuntimeDefinition, disabled = false): void {
    this.runtimeDefinition = definition;
    this.isDisabled.set(disabled);
    const roles = userRoles(this.contextProvider);
    // A second `init` starts from an empty set, or grants of the earlier definition would live on.
    this.grantedFields = new Set();
    for (const { field } of fieldIterator(definition)) {
      // Sections keep their roles in another member than the fields of other types.
      const required = field.type === FieldType.Section ? field.roles : field.visibleTo;
      if (RoleFunctions.areRolesMatching(roles, required)) this.grantedFields.add(field);
    }
  }

  isGranted(field: RuntimeField): boolean {
    // The set compares by identity and holds the definition's own objects, hence the way through
    // `originalField`.
    return this.grantedFields.has(originalField(field));
  }

  checkFieldAndParentGranted(field: RuntimeField): boolean {
    // A refused ancestor closes all that lies in it: for a text in a group in a section, up to
    // three lookups, ending at the first refusal.
    for (let next: RuntimeField | undefined = field; next; next = next.parent) {
      if (!this.isGranted(next)) return false;
    }
    return true;
  }

  /** Actions wait for the end of the work, whatever comes of it. */
  async hold<T>(work: Promise<T>): Promise<T> {
    const token = this.registerInProgress();
    try {
      // The `await` matters: with a bare `return work` the token would be gone before the work has
      // ended. A rejection still reaches the caller.
      return await work;
    } finally {
      this.deregisterInProgress(token);
    }
  }

  /** Gives the token that ends the registration. */
  registerInProgress(): string {
    const token = crypto.randomUUID();
    // Signals compare by identity, so a changed copy is set; adding to the present set would
    // notify nobody.
    this.tokens.update((tokens) => new Set(tokens).add(token));
    return token;
  }

  deregisterInProgress(token: string): void {
    // With two uploads running, ending one leaves one token, and `inProgress` stays true.
    this.tokens.update((tokens) => new Set([...tokens].filter((other) => other !== token)));
  }
}
