/*
 * Ties the uploads of one field to its form. Stored files go to the field's answer, and each step
 * of the uploads runs `follow`, which has the form service hold a promise from the start of a run
 * until all have arrived.
 */
import { Injector } from '@angular/core';
import { FileData } from '@sdk';
import { filter, firstValueFrom } from 'rxjs';
import { KnControl } from '@library/controls/kn-control';
import { FileUploads } from '@library/inputs/media-list/file-uploads';
import { UploadFailures } from '@library/inputs/media-list/upload-failures';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import type { FieldNode } from './field-node';

/** Those of a form, which takes no action until all have arrived, whether anything shows the field meanwhile or not. */
export class FieldUploads extends FileUploads {
  private readonly formService: FormService;
  private isUnderWay = false;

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
    this.steps.subscribe(() => this.follow());
  }

  protected override store(files: FileData[] | null): void {
    super.store(files);
    // No input may be there to report it.
    this.node.answer.give(files ?? undefined);
  }

  private follow(): void {
    const isUnderWay = !this.areCompleted;
    // Steps within a run change nothing, so a run of three files holds the form once, not three
    // times.
    if (isUnderWay === this.isUnderWay) return;
    this.isUnderWay = isUnderWay;
    const end = this.steps.pipe(filter(() => this.areCompleted));
    // Without the default value the promise would reject if `steps` ended before the uploads were
    // complete.
    if (isUnderWay) void this.formService.hold(firstValueFrom(end, { defaultValue: undefined }));
  }
}
