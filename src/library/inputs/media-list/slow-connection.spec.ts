/*
 * Sends ten real files through the form data uploader to a local platform that has been told to be
 * slow and to fail once. It checks that the list settles by itself and that its value matches what
 * the platform has stored. The faults have to be set before the photos are chosen, because the
 * uploads start at once.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { FormDataFileUploader } from '@library/foundation/forms/form-data-file-uploader';
import { provideTranslateService } from '@ngx-translate/core';
import { FileData, FormDataClient } from '@sdk';
import { page } from 'vitest/browser';
import { causeFault, connection, project, signIn } from '@sdk/testing/local-platform';
import { MediaInputFile } from './media-input-file';
import { MediaList } from './media-list';

@Component({
  selector: 'kn-inspection-page',
  imports: [MediaList],
  template: `<kn-media-list label="Photos" [control]="control" (progressChange)="photos = $event" />`,
})
class InspectionPage {
  readonly control = new KnControl();
  photos: readonly MediaInputFile[] = [];
}

describe('kn-media-list on a slow connection', () => {
  const size = 5 * 1024 * 1024;
  const names = Array.from({ length: 10 }, (_, number) => `quay-${number}.jpg`);

  async function open() {
    const { client } = await signIn();
    const records = new FormDataClient(client, { ...project, bucket: 'inspections' });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: FileUploader, useValue: new FormDataFileUploader(records) },
      ],
    });
    const { componentInstance, nativeElement } = TestBed.createComponent(InspectionPage);
    return { form: componentInstance, field: (nativeElement as HTMLElement).querySelector('input')! };
  }

  // Fills the field as a file dialog would. Setting the files from code fires no event, so the
  // change has to be sent by hand.
  function choosePhotos(field: HTMLInputElement) {
    const photos = new DataTransfer();
    const bytes = new Uint8Array(size);
    names.forEach((name) => photos.items.add(new File([bytes], name, { type: 'image/jpeg' })));
    field.files = photos.files;
    field.dispatchEvent(new Event('change'));
  }

  it('brings ten photos of 5 MB to the platform, less one removed half-way and one refused', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { form, field } = await open();
    const isBusy = () => form.photos.some(({ completed }) => !completed);
    // Leaves out rows at 0, which may still be waiting, and at 1, which have arrived.
    const halfWay = () => form.photos.find(({ progress }) => progress > 0 && progress < 1)?.file.name;
    // The browser sends six at a time: they get stuck on their way, and the next one is refused.
    await causeFault('form-data/_files', { method: 'POST', times: 6, delay: 2000 });
    // Meets the request after the six delayed ones.
    await causeFault('form-data/_files', { method: 'POST', status: 503 });

    choosePhotos(field);
    // Read without waiting: all ten rows must be reported while the change event is handled,
    // before any answer can come.
    expect([form.photos.length, isBusy()]).toEqual([10, true]);
    await expect.poll(halfWay).toBeTruthy();
    const removed = halfWay()!;
    // At once: what has arrived is removed only after a question.
    (page.getByRole('button', { name: new RegExp(removed) }).element() as HTMLElement).click();

    await expect.poll(isBusy, { timeout: 20_000 }).toBe(false);
    // Asks the platform itself, so the check doesn't rest on what the list believes.
    const answer = await fetch(`${connection.baseUrl}/_local/files`);
    const stored = new Map(((await answer.json()) as StoredFile[]).map((file) => [file.id, file]));
    const arrived = (form.control.value as FileData[]).map(({ id }) => stored.get(id!));
    // Ten less the removed and the refused one makes eight. An id the platform doesn't know would
    // give undefined here and fail, as would a file cut short.
    expect(arrived.map((file) => file?.size)).toEqual(Array(8).fill(size));
    expect(arrived.map((file) => file?.name)).not.toContain(removed);
  });
});

/**
 * The fields read from the platform's answer.
 */
interface StoredFile {
  id: string;
  name: string;
  size: number;
}
