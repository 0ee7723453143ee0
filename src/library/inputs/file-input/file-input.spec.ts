/*
 * Puts a file input into a small reactive form in a real browser and checks what it reports. The
 * host page collects each valueChange in choices, so the test can compare the reported files with
 * the value held by the form.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ReactiveFormsModule } from '@angular/forms';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { FileInput } from './file-input';

@Component({
  selector: 'kn-file-page',
  imports: [FileInput, ReactiveFormsModule],
  template: `
    <form [formGroup]="form">
      <kn-file formControlName="users" typeLabel="image" (valueChange)="choices.push($event ?? [])" />
    </form>
  `,
})
class FilePage {
  readonly form = new KnControlGroup({ users: new KnControl() });
  readonly choices: File[][] = [];
}

describe('kn-file', () => {
  it('reports each choice, also of the same file, and nothing else', async () => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const { form, choices } = TestBed.createComponent(FilePage).componentInstance;
    const users = new File(['name'], 'users.csv');
    const field = page.getByLabelText(CommonTK.UploadImageLabel);
    await userEvent.upload(field, users);
    // The same file again has to count as a second choice, so two names are expected below.
    await userEvent.upload(field, users);
    expect(choices.map(([file]) => file.name)).toEqual(['users.csv', 'users.csv']);
    expect(form.value).toEqual({ users: choices[1] });

    // A value set from outside reaches the control but isn't reported, so choices stays at two.
    form.get('users')?.setValue(null);
    expect(choices).toHaveLength(2);
    form.disable();
    await expect.element(field).toBeDisabled();
  });
});
