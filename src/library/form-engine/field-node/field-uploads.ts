import { Injector } from '@angular/core';
import { FileData } from '@sdk';
import { KnControl } from '@library/controls/kn-control';
import { FileUploads } from '@library/inputs/media-list/file-uploads';
import { UploadFailures } from '@library/inputs/media-list/upload-failures';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import type { FieldNode } from './field-node';

/** Those of a form, which takes no action until all have arrived, whether anything shows the field meanwhile or not. */
export class FieldUploads extends FileUploads {
  private readonly formService: FormService;
  private token?: string;

  constructor(
    private readonly node: FieldNode,
    injector: Injector,
  ) {
    super(
      { control: node.control as KnControl },
      injector.get(FormSettings).uploader!,
      injector.get(UploadFailures),
    );
    this.formService = injector.get(FormService);
    this.steps.subscribe({
      next: () => this.holdUp(!this.areCompleted),
      complete: () => this.holdUp(false),
    });
  }

  protected override store(files: FileData[] | null): void {
    super.store(files);
    // No input may be there to report it.
    this.node.answer.give(files ?? undefined);
  }

  private holdUp(isBusy: boolean): void {
    if (isBusy) {
      this.token ??= this.formService.registerInProgress();
    } else if (this.token) {
      this.formService.deregisterInProgress(this.token);
      this.token = undefined;
    }
  }
}
