/*
 * Declares the token for the maps key; it has no default value.
 */
import { InjectionToken } from '@angular/core';

export const GoogleMapsApiKey = new InjectionToken<string>('GoogleMapsApiKey');
