/*
 * Compares the whole inline style of a detached element, so a property left behind shows as well
 * as a missing one.
 */
import { RendererFactory2 } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ThemeService } from './theme-service';

it('writes a theme as custom properties and takes the previous one away', () => {
  const element = document.createElement('div');
  const themes = new ThemeService(element, TestBed.inject(RendererFactory2));
  // Names given directly aren't converted, so this stands beside `--brand-accent` and outlives a
  // change of theme until it is removed by name.
  themes.setStyle('brandAccent', 'blue');
  themes.theme = { brandAccent: '#234c5d', borderRadius: '4px', brand: null };
  expect(element.style.cssText).toBe('--brandAccent: blue; --brand-accent: #234c5d; --border-radius: 4px;');
  themes.theme = { brand: 'red' };
  themes.removeStyle('brandAccent');
  expect(element.style.cssText).toBe('--brand: red;');
  themes.theme = null;
  expect(element.style.cssText).toBe('');
});
