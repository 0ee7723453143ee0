import { AfterViewInit, Component, DestroyRef, OnInit, inject, signal, viewChild } from '@angular/core';
import { AllowedFileType } from '@sdk';
import { DeviceService } from '@library/foundation/device/device-service';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { FormService } from '@library/form-engine/form/form-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { MediaList } from '@library/inputs/media-list/media-list';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** Files of the types that the tenant allows. The form takes no action until all have arrived. */
@Component({
  selector: 'kn-file-list-input',
  imports: [FieldInputConnection, LabelNotes, MediaList],
  templateUrl: './file-list-input.html',
  providers: [{ provide: FileUploader, useFactory: () => inject(FormSettings).uploader }],
})
export class FileListInput extends FieldInput implements OnInit, AfterViewInit {
  private readonly settings = inject(FormSettings);
  private readonly formService = inject(FormService);
  private readonly list = viewChild.required(MediaList);
  private token?: string;

  protected readonly fileType?: string;
  protected readonly fileTypeLabel?: string;
  protected readonly cameraRequired = inject(DeviceService).getPlatform() === 'android';
  /** Any, until they are known. */
  protected readonly allowedFileTypes = signal<AllowedFileType[] | undefined>(undefined);

  constructor() {
    super();
    // Its uploads end with it.
    inject(DestroyRef).onDestroy(() => this.followUploads(true));
  }

  ngOnInit(): void {
    void this.loadAllowedFileTypes();
  }

  ngAfterViewInit(): void {
    this.list().progressChange.subscribe((files) =>
      this.followUploads(files.every((file) => file.completed)),
    );
  }

  protected accepts(_type: AllowedFileType): boolean {
    return true;
  }

  private async loadAllowedFileTypes(): Promise<void> {
    const types = await this.settings.getAllowedFileTypes?.();
    this.allowedFileTypes.set(types?.filter((type) => this.accepts(type)));
  }

  private followUploads(areCompleted: boolean): void {
    if (!areCompleted) {
      this.token ??= this.formService.registerInProgress();
    } else if (this.token) {
      this.formService.deregisterInProgress(this.token);
      this.token = undefined;
    }
  }
}
