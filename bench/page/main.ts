import { ApplicationRef, createComponent, Type } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { type Measurement, median } from '../measurement';
import { BareForm } from './bare-fields';
import { OurForm } from './our-fields';
import { PlainForm } from './plain-fields';
import { formProviders, WholeForm } from './whole-form';

const forms: Record<string, Type<unknown>> = {
  bare: BareForm,
  ours: OurForm,
  form: WholeForm,
  plain: PlainForm,
};

const drawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

function press(input: HTMLInputElement, application: ApplicationRef): number {
  const start = performance.now();
  input.value += 'x';
  input.dispatchEvent(new Event('input'));
  application.tick();
  return performance.now() - start;
}

async function measure(kind: string, size: number): Promise<Measurement> {
  const application = await createApplication({ providers: formProviders });
  const names = Array.from({ length: size }, (_, index) => `field${index}`);
  await drawn();
  const start = performance.now();
  const form = createComponent(forms[kind], {
    environmentInjector: application.injector,
    hostElement: document.body.appendChild(document.createElement('main')),
  });
  form.setInput('names', names);
  application.attachView(form.hostView);
  application.tick();
  do await drawn();
  while (!document.querySelector('input'));
  const open = performance.now() - start;

  const inputs = [...document.querySelectorAll('input')];
  const keys: number[] = [];
  for (let index = 0; index < 60; index++) {
    const input = inputs[Math.floor((index * inputs.length) / 60)];
    for (let count = 0; count < 5; count++) keys.push(press(input, application));
    await drawn();
  }
  return { open, key: median(keys) };
}

Object.assign(window, { measure });
