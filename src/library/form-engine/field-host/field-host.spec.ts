/*
 * Tests `kn-field` on a page with no form around it: the test module provides just a context and a
 * registry, so the host makes its node itself. `show` turns a field into its runtime form, draws
 * it on a small page whose scope is a signal, and returns what the tests read or change. They
 * check the text, the emitted answers, the classes and the logged error.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Field, FieldType, FieldWidth } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { ComponentRegistry, ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { RuntimeDefinitionAdapter } from '../definition/runtime-definition-adapter';
import { Scope } from '../scope/scope';
import { FieldHost } from './field-host';
import { FieldView } from './field-view';

/**
 * As a `FieldView` it reads label and content from its node. A click goes to the `contentChange`
 * that the host has set, and so takes the way of a real answer.
 */
@Component({
  selector: 'kn-shown-value',
  template: `<button (click)="contentChange?.emit('Cleo')">{{ field.label }}: {{ content }}</button>`,
})
class ShownValue extends FieldView {}

/** A field of published content, which no form surrounds. */
async function show(field: Partial<Field>, registry: Partial<ComponentRegistry> = {}) {
  // The user is a Clerk, which is why a field for the Boss stays hidden. `registry` is spread
  // last, so a test can replace the type or the lookup.
  TestBed.configureTestingModule({
    providers: [
      { provide: ContextProvider, useValue: { get: () => ({ user: { roles: ['Clerk'] } }) } },
      {
        provide: ComponentRegistry,
        useValue: { type: ComponentRegistryType.Input, get: () => ShownValue, ...registry },
      },
    ],
  });
  const whole = { type: FieldType.Text, identifier: 'name', label: 'Name', ...field };
  const { fields } = await TestBed.inject(RuntimeDefinitionAdapter).transform({
    identifier: 'x',
    fields: [whole],
  });
  const scope = signal<Scope>({ name: 'Ann' });

  @Component({
    selector: 'kn-content-page',
    imports: [FieldHost],
    template: `<kn-field
      class="first"
      [field]="field"
      [scope]="scope()"
      (contentChange)="changes.push($event)"
    />`,
  })
  class ContentPage {
    readonly field = fields[0];
    readonly scope = scope;
    readonly changes: unknown[] = [];
  }
  const fixture = TestBed.createComponent(ContentPage);
  await fixture.whenStable();
  const host: HTMLElement = fixture.nativeElement.querySelector('kn-field');
  return { fixture, host, scope, changes: fixture.componentInstance.changes };
}

describe('kn-field', () => {
  it('shows a field outside a form, follows its record and tells of answers', async () => {
    const { fixture, host, scope, changes } = await show({});
    expect(host.textContent.trim()).toBe('Name: Ann');
    scope.set({ name: 'Bea' });
    await fixture.whenStable();
    expect(host.textContent.trim()).toBe('Name: Bea');
    host.querySelector('button')?.click();
    // The page never writes the answer back. The signal still holds the object set above, so the
    // host has put 'Cleo' into that very object.
    expect([changes, scope()]).toEqual([['Cleo'], { name: 'Cleo' }]);
  });

  // The page's own class `first` must survive in each row. A step without a workflow is not active
  // and counts as a group, yet keeps its third. The hidden field gets neither type nor column, as
  // the host stops before it marks the element.
  it.each<[Partial<Field>, ComponentRegistryType, string]>([
    [{ width: FieldWidth.Half }, ComponentRegistryType.Input, 'first kn-field--text col-1of2'],
    [{ width: FieldWidth.Half }, ComponentRegistryType.Display, 'first kn-field--text col-1of1 summary'],
    [{ type: FieldType.Survey, width: FieldWidth.Half }, 0, 'first kn-field--survey col-1of1 summary'],
    [{ type: FieldType.Step, width: FieldWidth.Third }, 1, 'first kn-field--group col-1of3'],
    [{ visibleTo: 'Boss' }, 1, 'first hidden'],
  ])('says by its classes what it holds: %o', async (field, type, classes) => {
    const { host } = await show(field, { type });
    expect(host.className).toBe(classes);
  });

  it('names a field that nothing can show', async () => {
    // The mock keeps the message out of the test output. The host goes on without a component, so
    // drawing the page does not fail.
    const error = vi.spyOn(console, 'error').mockReturnValue();
    await show({}, { get: () => undefined });
    expect(error).toHaveBeenCalledWith('No component found', FieldType.Text, 'name');
    error.mockRestore();
  });
});
