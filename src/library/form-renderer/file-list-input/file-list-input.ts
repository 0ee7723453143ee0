/*
 * Shows a field's files in the media list and limits them to the file types that the form settings
 * allow. The types are loaded from init on without holding up the drawing, and pass through
 * accepts before they are set.
 */
import { Component, OnInit, inject, signal } from '@angular/core';
import { AllowedFileType } from '@sdk';
import { DeviceService } from '@library/foundation/device/device-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { MediaList } from '@library/inputs/media-list/media-list';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** Files of the types that the tenant allows. */
@Component({
  selector: 'kn-file-list-input',
  imports: [FieldInputConnection, LabelNotes, MediaList],
  templateUrl: './file-list-input.html',
})
export class FileListInput extends FieldInput implements OnInit {
  private readonly settings = inject(FormSettings);

  protected readonly fileType?: string;
  protected readonly fileTypeLabel?: string;
  protected readonly cameraRequired = inject(DeviceService).getPlatform() === 'android';
  /** Any, until they are known. */
  protected readonly allowedFileTypes = signal<AllowedFileType[] | undefined>(undefined);

  ngOnInit(): void {
    void this.loadAllowedFileTypes();
  }

  /**
   * Takes every type here; a subclass that overrides it narrows the list.
   */
  protected accepts(_type: AllowedFileType): boolean {
    return true;
  }

  private async loadAllowedFileTypes(): Promise<void> {
    const types = await this.settings.getAllowedFileTypes?.();
    // Without such a method types is undefined and stays so, rather than turning into an empty
    // list.
    this.allowedFileTypes.set(types?.filter((type) => this.accepts(type)));
  }
}
