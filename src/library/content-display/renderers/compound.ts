import { Directive, computed, input } from '@angular/core';
import { Compound } from '@sdk';
import { RuntimeDefinition } from '@library/data/runtime-definition';

/** The base of what shows content whose values stand beside its definition. */
@Directive()
export abstract class CompoundRenderer {
  readonly definition = input<RuntimeDefinition | null>();
  readonly compound = input<Compound | null>();
  readonly classList = input(['grid--fixed', 'body-copy']);

  /** Each compound has fields of its own, which are drawn anew: nothing of the one before may stay. */
  protected readonly values = computed(() => {
    const compound = this.compound();
    if (!compound) return undefined;
    return this.definition()?.fields.flatMap((field) =>
      field.identifier ? { field: { ...field }, content: compound[field.identifier] } : [],
    );
  });
}
