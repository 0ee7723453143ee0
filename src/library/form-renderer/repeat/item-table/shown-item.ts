import { DestroyableInjector, Injector, Provider } from '@angular/core';
import { FieldType, isDictionary } from '@sdk';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
import { HostedField } from '@library/form-engine/behaviours/hosted-field';
import { hostField } from '@library/form-engine/field-host/host-field';
import { FormService } from '@library/form-engine/form/form-service';
import { Scope } from '@library/form-engine/scope/scope';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { startScope } from '@library/form-engine/scope/start-scope';
import { validateTree } from '@library/form-engine/scope/validation-passes';

/**
 * An item without inputs. The form checks it like one that is being filled in: its controls hold its answers, and
 * its fields hide, vary and follow others as they would there.
 */
export class ShownItem {
  private readonly injectors: DestroyableInjector[] = [];
  private readonly fields = new Map<RuntimeField, HostedField>();
  private readonly innerItems: ShownItem[] = [];
  readonly control: KnControlGroup;

  constructor(
    repeat: RuntimeField,
    readonly record: Scope,
    parent: Injector,
  ) {
    const injector = this.createInjector(ScopeManager, parent);
    this.control = startScope(injector, repeat, record).control;
    this.host(repeat.fields, injector);
    validateTree(this.control);
    // Errors that the user was told of still show when the item is drawn anew.
    if ((this.control.parent as LinkedControl | null)?.submitted) this.control.setSubmitted();
  }

  /** Missing when the user may not see the field. */
  getField(field: RuntimeField): HostedField | undefined {
    return this.fields.get(field);
  }

  destroy(): void {
    this.innerItems.forEach((item) => item.destroy());
    this.injectors.reverse().forEach((injector) => injector.destroy());
  }

  private host(fields: RuntimeField[], parent: Injector): void {
    for (const field of fields.filter((each) => parent.get(FormService).isGranted(each))) {
      const injector = this.createInjector(FormFieldService, parent);
      const host = hostField(field, { injector, scope: this.record, hasInput: false });
      this.fields.set(field, host);
      this.fill(host, injector);
      if (RoleFunctions.isGroup(field.type)) this.host(field.fields, injector);
    }
  }

  private fill({ control, content, field }: HostedField, injector: Injector): void {
    // Its pages were turned where the item was filled in.
    if (field.type === FieldType.Carousel) control?.clearValidators();
    if (control instanceof KnControlArray) {
      const items = Array.isArray(content) ? content : [];
      this.innerItems.push(...items.map((item) => new ShownItem(field, item, injector)));
    } else if (control instanceof KnControlGroup && !field.fields.length && isDictionary(content)) {
      // An address or a position: its input has a control for each part.
      for (const [name, value] of Object.entries(content)) {
        control.addControl(name, new KnControl(null, null, null, { value, disabled: control.disabled }));
      }
    }
  }

  private createInjector(provider: Provider, parent: Injector): DestroyableInjector {
    const injector = Injector.create({ providers: [provider], parent });
    this.injectors.push(injector);
    return injector;
  }
}
