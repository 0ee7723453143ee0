import { Directive, computed, input } from '@angular/core';
import { Compound } from '@sdk';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { isBlank } from '@library/foundation/records/is-blank';

/** The base of what shows content whose values stand beside its definition. */
@Directive()
export abstract class CompoundRenderer {
  readonly definition = input<RuntimeDefinition | null>();
  readonly compound = input<Compound | null>();
  readonly classList = input(['grid--fixed', 'body-copy']);

  protected readonly keys = CommonTK;

  /** Each compound has fields of its own, which are drawn anew: nothing of the one before may stay. */
  protected readonly values = computed(() => {
    const compound = this.compound();
    if (!compound) return undefined;
    return this.definition()?.fields.flatMap((field) => {
      if (!field.identifier) return [];
      const content = compound[field.identifier];
      const isNamed = !isBlank(content) && this.isNamed(field);
      return { field: { ...field }, content, label: isNamed && field.label };
    });
  });

  /** Whether the value of a field would say nothing without its label. */
  protected abstract isNamed(field: RuntimeField): boolean;
}
