/*
 * One name serves as both the type and the injection token.
 */
import { InjectionToken } from '@angular/core';
import type { ThemeService } from './theme-service';

export type ThemeProvider = Pick<ThemeService, 'theme' | 'setStyle' | 'removeStyle'>;

export const ThemeProvider = new InjectionToken<ThemeProvider>('ThemeProvider');
