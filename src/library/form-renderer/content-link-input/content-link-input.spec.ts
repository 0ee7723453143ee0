/*
 * Runs one form through the browser: a required link is refused while empty, then given a file and
 * sent. The upload is a mock, so the id in the answer shows which uploader the file has reached.
 */
import { FieldType, PublishedContent } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { press } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

it('answers a required link with a file that goes where the form’s files go', async () => {
  // The 'f1' returned here must turn up as the id of the answer below.
  const uploader = { upload: vi.fn(async () => ({ id: 'f1' })) };
  const { page: host } = await showForm(
    [
      {
        type: FieldType.Link,
        identifier: 'plan',
        label: 'Plan',
        isRequired: true,
        visibleFields: ['Attachment'],
      },
    ],
    { settings: { uploader }, providers: [{ provide: PublishedContent, useValue: {} }] },
  );
  // Sent while empty, to see the required rule hold up the form.
  await press('Send');
  await expect.element(page.getByText('validator_value_required')).toBeVisible();
  await page.getByRole('button', { name: 'Plan', exact: false }).click();
  await userEvent.selectOptions(
    page.getByLabelText('content_type_type_label'),
    'content_type_attachment_label',
  );
  await userEvent.upload(document.querySelector('input[type=file]')!, new File(['%PDF'], 'quay.pdf'));
  await press('action_save');
  await press('Send');
  const plan = { type: 'Attachment', id: 'f1', label: 'quay.pdf', fileType: 'quay.pdf' };
  expect(host.submissions).toMatchObject([{ data: { plan } }]);
});
