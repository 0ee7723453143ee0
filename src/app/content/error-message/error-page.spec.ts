/*
 * Opens the error page at its route and takes its button home. The address names no type, so the
 * error counts as unknown, and for that kind the page offers the way home instead of another try.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { startCore } from '@app/core/testing/start-core';
import { page } from 'vitest/browser';
import { ProjectStructure } from '../navigation/project-structure';
import { ErrorPage } from './error-page';

/**
 * An empty screen for all other addresses, without which the router could not open the home page.
 */
@Component({ template: '' })
class Screen {}

it('leads home who comes with the address of something that is gone', async () => {
  const routes = [
    { path: 'error', component: ErrorPage },
    { path: '**', component: Screen },
  ];
  // A published structure sets off another try only after a connection error, so it leaves this
  // page where it is.
  const structure = { state: signal('published') };
  startCore({ routes, providers: [{ provide: ProjectStructure, useValue: structure }] });
  await (await RouterTestingHarness.create()).navigateByUrl('/error');
  await page.getByRole('button', { name: ShellTK.ContentNodeHomePageTitle }).click();
  // The click only starts the navigation, hence the polling.
  await expect.poll(() => TestBed.inject(Router).url).toBe('/');
});
