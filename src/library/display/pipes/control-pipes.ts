/*
 * Narrows the static type of a value inside a template. The pipes return the very reference they
 * are given, null included, and test nothing at run time, so the template must already know which
 * control it holds. The control classes are imported as types only, which leaves no dependency on
 * them in the running code.
 */
import { Pipe, PipeTransform } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { KnControl } from '@library/controls/kn-control';
import type { KnControlArray } from '@library/controls/kn-control-array';
import type { KnControlGroup } from '@library/controls/kn-control-group';

// These change nothing: they tell a template which control it has before it.

@Pipe({ name: 'asSafeAbstractControl' })
export class AsSafeAbstractControlPipe implements PipeTransform {
  transform = (control: unknown) => control as AbstractControl;
}

@Pipe({ name: 'asKnControl' })
export class AsKnControlPipe implements PipeTransform {
  transform = (control: unknown) => control as KnControl;
}

@Pipe({ name: 'asKnControls' })
export class AsKnControlsPipe implements PipeTransform {
  /**
   * The array is neither copied nor are its elements looked at.
   */
  transform = (controls: unknown) => controls as KnControl[];
}

@Pipe({ name: 'asKnControlGroup' })
export class AsKnControlGroupPipe implements PipeTransform {
  transform = (control: unknown) => control as KnControlGroup;
}

@Pipe({ name: 'asKnControlsGroups' })
export class AsKnControlsGroupsPipe implements PipeTransform {
  transform = (controls: unknown) => controls as KnControlGroup[];
}

@Pipe({ name: 'asKnControlArray' })
export class AsKnControlArrayPipe implements PipeTransform {
  transform = (control: unknown) => control as KnControlArray;
}
