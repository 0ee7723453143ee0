/*
 * Pins down which files are refused and with which message, by type and by size; undefined means
 * accepted.
 */
import { CommonTK } from '@library/foundation/dictionaries/common';
import { findRefusal } from './find-refusal';

describe('findRefusal', () => {
  const types = [
    { extensions: ['.pdf'], mimeTypes: ['application/pdf'] },
    { extensions: ['.jpg', '.jpeg'], mimeTypes: ['image/jpeg'] },
  ];
  const denied = CommonTK.UploadErrorFileTypeDeniedMessage;
  const tooLarge = CommonTK.UploadErrorFileToLargeMessage;

  // Name and MIME type must both fit, and capitals in the extension do not matter. An empty list
  // allows nothing, a missing one everything.
  it.each([
    ['REPORT.PDF', 'application/pdf', types, undefined],
    ['photo.jpg', 'application/pdf', types, denied],
    ['photo.jpg', '', types, denied],
    ['pdf', 'application/pdf', types, undefined],
    ['photo.jpg', 'image/jpeg', [], denied],
    ['tool.exe', '', undefined, undefined],
  ])('checks the type of %s (%s)', (name, type, allowed, refusal) => {
    expect(findRefusal(new File(['x'], name, { type }), allowed)).toBe(refusal);
  });

  // The limit lies between the last two sizes, one byte apart.
  it.each([
    [0, CommonTK.UploadErrorFileEmptyMessage],
    [104_858_111, undefined],
    [104_858_112, tooLarge],
  ])('checks a size of %s bytes', (size, refusal) => {
    // A plain object will do, which saves building a file of some 100 MB.
    expect(findRefusal({ name: 'a.pdf', size } as File)).toBe(refusal);
  });
});
