/*
 * Tests the navigation list of a form on real elements, since the scrolling cases need a layout
 * and an IntersectionObserver that reports. Each test takes its own service and definition from
 * `setUp` and, where it scrolls or registers elements, a container from `page`. The first group
 * covers listing, registration, picking and disabling; the second moves the container and waits
 * for the entry that becomes active.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Field, FieldType } from '@sdk';
import { RuntimeDefinitionAdapter } from '../definition/runtime-definition-adapter';
import { FormNavigationService } from './form-navigation-service';

const { Section, Group, Stepper, Step, Text } = FieldType;

/**
 * The label repeats the identifier, so that the tests can find an entry by the name of its field.
 */
const named = (type: FieldType, identifier: string, fields: Field[] = []): Field => ({
  type,
  identifier,
  label: identifier,
  fields,
});

/**
 * `inner`, a group within a group, and the text `note` are there to be left out of the list.
 */
const fields = [
  named(Section, 'work', [named(Group, 'site', [named(Group, 'inner')]), named(Text, 'note')]),
  named(Section, 'review', [named(Stepper, 'steps', [named(Step, 'one'), named(Step, 'two')])]),
];

async function setUp() {
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform({
    identifier: 'visit',
    fields,
  });
  // The service is not provided by itself, so a child injector supplies it, a new one for each
  // call.
  const injector = Injector.create({ providers: [FormNavigationService], parent: TestBed.inject(Injector) });
  const service = injector.get(FormNavigationService);
  const field = (name: string) => definition.identifierFieldMap.get(name)!;
  // Works only after `init`: before it `navItems` is undefined.
  const item = (name: string) => service.navItems!.find(({ label }) => label === name)!;
  const registered = () => service.navItems?.filter((each) => each.isRegistered).map(({ label }) => label);
  return { service, definition, field, item, registered };
}

/** A container of 200 pixels; each element in it has the given height. */
function page(...heights: number[]) {
  const container = document.createElement('div');
  container.style.cssText = 'height: 200px; overflow: auto; position: relative';
  const elements = heights.map((height) => {
    const element = container.appendChild(document.createElement('div'));
    element.style.height = `${height}px`;
    return element;
  });
  document.body.append(container);
  // Runs after a failed test too, so no container stays behind in the body.
  onTestFinished(() => container.remove());
  return { container, elements };
}

describe('The navigation of a form', () => {
  it('lists sections, their groups, steppers and steps', async () => {
    const { service, definition } = await setUp();
    service.init(definition, page().container);
    expect(
      service.navItems?.map(({ label, parentCount, isHeading }) => [label, parentCount, isHeading]),
    ).toEqual([
      ['work', 0, false],
      ['site', 1, false],
      ['review', 0, false],
      ['steps', 1, true],
      ['one', 2, false],
      ['two', 2, false],
    ]);
  });

  it('shows an entry while its field or one below it is on the page, also one that came early', async () => {
    const { service, definition, field, registered } = await setUp();
    const { container, elements } = page(100);
    // There are no entries yet, so this registration waits until `init` replays it.
    service.register(field('site'), elements[0]);
    service.init(definition, container);
    expect(registered()).toEqual(['work', 'site']);
    // `site` is the only entry below `work`, and `work` has no element of its own, so both go.
    service.deregister(field('site'));
    expect(registered()).toEqual([]);
    service.register(field('one'));
    expect(registered()).toEqual(['review', 'steps', 'one']);
    expect(service.getLastItem()).toBe(field('one'));

    // Now `work` has an element itself and stays when its last entry leaves.
    service.register(field('work'), elements[0]);
    service.register(field('site'));
    service.deregister(field('site'));
    expect(registered()).toContain('work');
  });

  it('goes where the user points', async () => {
    const { service, definition, field, item } = await setUp();
    service.init(definition, page().container);
    const targets: unknown[] = [];
    // A Subject replays nothing, so the subscription has to come before the first pick.
    service.onNavigation.subscribe((target) => targets.push(target));
    service.navigateTo(item('one'));
    service.navigateTo(item('two'));
    expect(targets).toEqual([field('one'), field('two')]);
    expect([item('one').isActive, item('two').isActive]).toEqual([false, true]);
  });

  it('disables a stepper with the first of its steps', async () => {
    const { service, definition, field, item } = await setUp();
    service.init(definition, page().container);
    // `two` is still enabled, so the steps differ and the stepper follows `one`.
    service.setDisabled(field('one'), true);
    expect(item('steps').isDisabled).toBe(true);
    service.setActive(field('one'), true);
    expect(item('one').isDisabled).toBe(false);
  });

  it('survives a page that has no height yet', async () => {
    const { service, definition } = await setUp();
    const { container } = page(100);
    // The margin below the zone would be 0 - 32 = -32 pixels here; the tracker raises it to 0.
    container.style.height = '0';
    expect(() => service.init(definition, container)).not.toThrow();
  });
});

describe('While the user scrolls, the navigation', () => {
  const active = (service: FormNavigationService) =>
    service.navItems?.filter(({ isActive }) => isActive).map(({ label }) => label);

  it('marks what stands at the top, and the last entry at the end', async () => {
    const { service, definition, field } = await setUp();
    // 650 pixels of content in a container of 200, so `scrollTop` ends at 450.
    const { container, elements } = page(300, 300, 50);
    service.init(definition, container);
    ['work', 'site', 'review'].forEach((name, index) => service.register(field(name), elements[index]));
    await expect.poll(() => active(service)).toEqual(['work']);
    // The zone covers 350 to 382, within `site`, which reaches from 300 to 600.
    container.scrollTop = 350;
    await expect.poll(() => active(service)).toEqual(['site']);
    // The way back to the top is needed for the next step as well: between 350 and 450 the zone
    // never leaves `site`, and the observer would have nothing to report.
    container.scrollTop = 0;
    await expect.poll(() => active(service)).toEqual(['work']);
    // The browser caps this at 450. The zone is still in `site` there, but 450 >= 650 - 200 picks
    // the last registered entry.
    container.scrollTop = 1000;
    await expect.poll(() => active(service)).toEqual(['review']);
  });

  it('leaves it to a stepper to say where the user is, but only while there is one', async () => {
    const { service, definition, field } = await setUp();
    const { container, elements } = page(300, 300);
    service.init(definition, container);
    service.register(field('one'));
    service.register(field('work'), elements[0]);
    // Longer than the 200 milliseconds for which the service debounces, so a wrong mark would have
    // shown by now.
    await new Promise((resolve) => setTimeout(resolve, 400));
    expect(active(service)).toEqual([]);

    // A second `init` forgets the step without an element, and also that `work` was registered.
    service.init(definition, container);
    service.register(field('work'), elements[0]);
    await expect.poll(() => active(service)).toEqual(['work']);
  });
});
