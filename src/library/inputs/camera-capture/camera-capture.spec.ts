/*
 * Tests the camera field with a made-up window and device, so that neither a camera nor an app is
 * needed. Each test opens the page for one platform, clicks the field or gives it a file, and
 * looks at the photos the page has gathered.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { CameraCapture } from './camera-capture';

@Component({
  selector: 'kn-camera-page',
  imports: [CameraCapture],
  template: `<kn-camera-capture label="Camera" (valueChange)="photos.push(...($event ?? []))" />`,
})
class CameraPage {
  readonly photos: File[] = [];
}

describe('kn-camera-capture', () => {
  function open(platform: string, getPhoto = vi.fn()) {
    // Whatever plugin is registered here is the given getPhoto, and whatever address is fetched
    // brings the same small JPEG, whose type the finished file takes over.
    const window = {
      Capacitor: { registerPlugin: () => ({ getPhoto }) },
      fetch: async () => new Response(new Blob(['photo'], { type: 'image/jpeg' })),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: WindowWrapper, useValue: window },
        { provide: DeviceService, useValue: { getPlatform: () => platform } },
      ],
    });
    return TestBed.createComponent(CameraPage).componentInstance;
  }
  const field = page.getByLabelText('Camera');

  it('takes the photo with the camera of Android', async () => {
    const getPhoto = vi.fn(async () => ({ webPath: 'http://localhost/_files/photo-1.jpeg' }));
    const { photos } = open('android', getPhoto);
    await userEvent.click(field);
    // Loading the plugin, taking the photo and fetching it all take their time, so the result is
    // polled for. The expected name is what follows the last slash of the path.
    await expect
      .poll(() => photos.map(({ name, type }) => [name, type]))
      .toEqual([['photo-1.jpeg', 'image/jpeg']]);
    expect(getPhoto).toHaveBeenCalledWith({
      quality: 90,
      allowEditing: false,
      resultType: 'uri',
      source: 'CAMERA',
    });
  });

  it('can be tried again after the camera was left', async () => {
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const getPhoto = vi.fn().mockRejectedValue(new Error('User cancelled photos app'));
    const { photos } = open('android', getPhoto);
    await userEvent.click(field);
    // The log is written just before the field is released, in the same run. Waiting for it makes
    // sure that the second click is not ignored as coming while the camera is open.
    await expect.poll(() => log).toHaveBeenCalledWith('Camera failed: ', expect.anything());
    await userEvent.click(field);
    await expect.poll(() => getPhoto.mock.calls.length).toBe(2);
    expect(photos).toEqual([]);
  });

  it('hands on what is chosen elsewhere', async () => {
    const { photos } = open('web');
    // The file is put into the field itself, and its own name has to survive.
    await userEvent.upload(field, new File(['photo'], 'quay.jpg'));
    expect(photos.map(({ name }) => name)).toEqual(['quay.jpg']);
  });
});
