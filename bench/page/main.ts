/*
 * Runs inside the browser and offers three measuring functions on window. Each creates an Angular
 * application of its own and draws into a new main element. Forms are measured here, first until
 * an input is drawn, then until the application is stable, then key by key; tables and content are
 * left to their own modules.
 */
import { ApplicationRef, createComponent, Type } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { Image, PublishedContent } from '@sdk';
import { type Measurement, median } from '../measurement';
import { BareForm } from './bare-fields';
import { OurForm } from './our-fields';
import { PlainForm } from './plain-fields';
import { measurePage } from './published-page';
import { measurePages } from './table-pages';
import { formProviders, WholeForm } from './whole-form';

/**
 * A kind that is missing here is drawn by WholeForm, which also receives the kind.
 */
const forms: Record<string, Type<unknown>> = {
  bare: BareForm,
  ours: OurForm,
  plain: PlainForm,
};

/**
 * The timer starts within the frame's callback, so the promise resolves in a later task, normally
 * after that frame is painted.
 */
const drawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

/**
 * Switching between 1 and 2 makes each press a real change, which number fields accept too. The
 * explicit tick brings change detection into the measured time.
 */
function press(input: HTMLInputElement, application: ApplicationRef): number {
  const start = performance.now();
  input.value = input.value === '1' ? '2' : '1';
  input.dispatchEvent(new Event('input'));
  application.tick();
  return performance.now() - start;
}

/** The last field has followed the first, over all between them. */
function expectSums(size: number): void {
  const values = [...document.querySelectorAll('input')].map(({ value }) => Number(value));
  // Each field adds one to its predecessor: with 300 fields and 2 in the first, the last must hold
  // 301.
  if (values.at(-1) !== values[0] + size - 1) throw new Error(`The last of ${size} sums is ${values.at(-1)}`);
}

async function measure(kind: string, size: number): Promise<Measurement> {
  const application = await createApplication({ providers: formProviders });
  const names = Array.from({ length: size }, (_, index) => `field${index}`);
  await drawn();
  const start = performance.now();
  const form = createComponent(forms[kind] ?? WholeForm, {
    environmentInjector: application.injector,
    hostElement: document.body.appendChild(document.createElement('main')),
  });
  form.setInput('names', names);
  if (!forms[kind]) form.setInput('kind', kind);
  application.attachView(form.hostView);
  application.tick();
  // WholeForm gets its definition asynchronously, so one tick need not bring any field. The loop
  // ends only with an input, so every kind must draw one.
  do await drawn();
  while (!document.querySelector('input'));
  const open = performance.now() - start;
  await application.whenStable();
  await drawn();
  const whole = performance.now() - start;

  const typed = 'input:not([type]), input[type=text], input[type=number]';
  // In 'computed' the other fields follow from the first, so only that one is typed into.
  const inputs = [...document.querySelectorAll<HTMLInputElement>(typed)].slice(
    0,
    kind === 'computed' ? 1 : undefined,
  );
  const keys: number[] = [];
  for (let index = 0; index < 60; index++) {
    // Spreads 60 stops evenly over the form: of 200 inputs the second stop is number 3 and the
    // last 196, counted from zero. A shorter form has inputs visited more than once.
    const input = inputs[Math.floor((index * inputs.length) / 60)];
    for (let count = 0; count < 5; count++) keys.push(press(input, application));
    await drawn();
  }
  if (kind === 'computed') expectSums(size);
  return { open, whole, key: median(keys) };
}

async function measureTable(records: number) {
  return measurePages(await createApplication({ providers: [formProviders, provideRouter([])] }), records);
}

async function measureContent(size: number) {
  // Hands back the picture's own address, by which the requests are counted later.
  const published = { provide: PublishedContent, useValue: { buildImageUrl: ({ url }: Image) => url } };
  return measurePage(await createApplication({ providers: [formProviders, published] }), size);
}

Object.assign(window, { measure, measureTable, measureContent });
