/*
 * Checks in any browser what Safari needs for the focus. Fields that are ticked, pulled or chosen
 * must carry a tab index, which is compared as an attribute because other browsers would focus
 * them without it. Fields for files must have the focus right after a click.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { provideTranslateService } from '@ngx-translate/core';
import { CameraCapture } from './camera-capture/camera-capture';
import { Checkbox } from './checkbox/checkbox';
import { FileInput } from './file-input/file-input';
import { MultiChoice } from './multi-choice/multi-choice';
import { Radio } from './radio/radio';
import { Slider } from './slider/slider';
import { Switch } from './switch/switch';
import { openInput } from './testing/open-input';

/**
 * Opens one input by itself and returns its first native field. The providers have to be set
 * before the component is created.
 */
async function openField(type: Type<KnControlValueAccessor>, inputs = {}) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { fixture } = await openInput(type, inputs);
  return (fixture.nativeElement as HTMLElement).querySelector('input')!;
}

// Neither a press nor the Tab key reaches one without a tab index there.
it.each<[Type<KnControlValueAccessor>, object]>([
  [Checkbox, {}],
  [Switch, {}],
  [Slider, {}],
  [Radio, { options: ['Good'] }],
  [MultiChoice, { options: ['Good'] }],
])('the field of a %o can have the focus', async (type, inputs) => {
  expect((await openField(type, inputs)).getAttribute('tabindex')).toBe('0');
});

it.each([FileInput, CameraCapture])('%o has the focus while its files are chosen', async (type) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const field = await openField(type);
  // As there: it brings no focus of its own.
  field.click();
  // Compared without waiting: the component has to take the focus while it handles the click, not
  // some time later.
  expect(document.activeElement).toBe(field);
});
