/*
 * Offers a field for a photo. On Android the click is kept from the file field and goes to the
 * Capacitor camera plugin, whose picture is fetched, made into a File and emitted. On other
 * platforms the click is left to the browser. A failed attempt ends in the console and emits
 * nothing.
 */
import { Component, inject } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { FileSource } from '../file-source';

interface CameraPlugin {
  getPhoto(options: typeof photoOptions): Promise<{ webPath?: string }>;
}

const photoOptions = { quality: 90, allowEditing: false, resultType: 'uri', source: 'CAMERA' };

/** Takes one photo at a time and hands it on; it keeps none. */
@Component({
  selector: 'kn-camera-capture',
  imports: [Icon, TranslatePipe],
  templateUrl: '../file-source.html',
  styleUrl: '../file-source.css',
  providers: [provideValueAccessor(() => CameraCapture)],
})
export class CameraCapture extends FileSource {
  private readonly device = inject(DeviceService);
  private readonly window = inject(WindowWrapper);
  /**
   * True from the click until the photo is emitted or the attempt has failed, so that a second
   * click meanwhile opens no second camera.
   */
  private isOpen = false;

  protected readonly icon = 'camera';
  protected readonly text = CommonTK.CameraCaptureActionTakePhoto;
  protected readonly accept = 'image/*';
  protected readonly severalAllowed = false;
  protected readonly capture = 'environment';

  /** The web view of Android has no camera behind its file field. */
  protected override onClick(event: Event): void {
    if (this.device.getPlatform() !== 'android') {
      console.warn('Camera capture not running in an app requires image');
      return;
    }
    // Has to come before any waiting, as the browser's own reaction can't be stopped once the
    // event is over. It also holds for a click that is ignored because the camera is open.
    event.preventDefault();
    if (!this.isOpen) void this.openCamera();
  }

  protected take(photos: File[]): void {
    this.valueChange.emit(photos);
  }

  private async openCamera(): Promise<void> {
    this.isOpen = true;
    try {
      this.take([await this.takePhoto()]);
    } catch (error) {
      console.error('Camera failed: ', error);
    } finally {
      // Runs after a failure too, such as when the user leaves the camera; otherwise the field
      // would ignore every later click.
      this.isOpen = false;
    }
  }

  private async takePhoto(): Promise<File> {
    await import('@capacitor/core'); // completes the wrapper's global object
    const camera = this.window.Capacitor!.registerPlugin<CameraPlugin>('Camera');
    const { webPath = '' } = await camera.getPhoto(photoOptions);
    const response = await this.window.fetch(webPath);
    // A fetch resolves for a status like 404 as well, and without this check the body of the error
    // would be emitted as a photo.
    if (!response.ok) throw new Error(`CameraCapture: the photo can't be read (${response.status})`);
    const photo = await response.blob();
    // A path ending in "/_files/photo-1.jpeg" gives the name "photo-1.jpeg". Without a slash
    // lastIndexOf gives -1, so the slice starts at 0 and keeps the whole path.
    return new File([photo], webPath.slice(webPath.lastIndexOf('/') + 1), { type: photo.type });
  }
}
