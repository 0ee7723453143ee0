/*
 * Renders a link that asks for a new window and checks the target it really gets, with a stub in
 * place of the device service.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DeviceService } from '@library/foundation/device/device-service';
import { LinkTarget } from './link-target';

@Component({
  selector: 'kn-test-host',
  imports: [LinkTarget],
  template: `<a href="#" knTarget="_blank">Terms</a>`,
})
class TestHost {}

it.each([
  [false, '_blank'],
  [true, '_self'],
])('opens a link, in the native application %s, in %s', (isNative, target) => {
  // The stub must be provided before the component is created, since the directive injects the
  // service on creation.
  TestBed.configureTestingModule({
    providers: [{ provide: DeviceService, useValue: { isNative: () => isNative } }],
  });
  const fixture = TestBed.createComponent(TestHost);
  fixture.detectChanges();
  expect(fixture.nativeElement.querySelector('a').target).toBe(target);
});
