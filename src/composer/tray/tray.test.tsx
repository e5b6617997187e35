/*
 * Renders the attachment tray with made-up files and checks what can be read and pressed in it:
 * subtitles, upload progress, the retry and remove buttons, and the checkbox for full-size
 * pictures. `show` passes the files, the set of uploading URIs and the shared `actions` mocks as
 * props. The progress itself takes another way: a test writes it to the store behind
 * `setStagedUpload`, under the file's URI, and the tray picks it up from there.
 */
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { STAGED_UPLOAD_FAILED, setStagedUpload } from '@/composer/uploads/uploadProgress';
import type { PickedFile } from '@/files/pickedFile';
import { ComposerAttachmentTray } from './ComposerAttachmentTray';

const MB = 1024 * 1024;
const photo = (name: string, rest: Partial<PickedFile> = {}) => ({
  uri: `file:///${name}`,
  name,
  mime: 'image/jpeg',
  isImage: true,
  ...rest,
});
const document = (name: string, mime: string, rest: Partial<PickedFile> = {}) =>
  photo(name, { mime, isImage: false, ...rest });

const actions = { onOpen: jest.fn(), onRemove: jest.fn(), onRetry: jest.fn(), onToggleOriginal: jest.fn() };
const show = (files: readonly PickedFile[], uploading: readonly string[] = []) =>
  render(<ComposerAttachmentTray files={files} uploading={new Set(uploading)} {...actions} />, {
    wrapper: OnPhone,
  });

// The label comes from the extension if there is one, otherwise from the MIME type: `backup` has
// none, so `application/x-zip` gives ZIP. 7.4 seconds are shown as 0:07.
test.each([
  ['a voice take', document('voice-1.m4a', 'audio/mp4', { isAudio: true, durationSec: 7.4 }), 'M4A · 0:07'],
  ['a file of known type only', document('backup', 'application/x-zip'), 'ZIP'],
  ['a sheet', document('sales.xlsx', '', { size: 1.4 * MB }), 'XLSX · 1.4 MB'],
])('the subtitle of %s', (_, file, text) => {
  show([file]);
  expect(screen.getByText(text)).toBeTruthy();
});

test('an upload shows how far it is; one that failed can be tried again', () => {
  const files = [photo('a.jpg'), photo('b.jpg')];
  setStagedUpload('file:///a.jpg', 40);
  setStagedUpload('file:///b.jpg', STAGED_UPLOAD_FAILED);
  show(files, ['file:///a.jpg']);
  const progress = () => screen.queryByRole('progressbar')?.props['aria-valuenow'];
  expect(progress()).toBe(40);
  // The store changes outside React, so `act` is needed for the mounted tray to render again
  // before the next check. At 100 the bar goes, although the URI is still in `uploading`.
  act(() => setStagedUpload('file:///a.jpg', 100));
  expect(progress()).toBeUndefined();
  expect(screen.queryByRole('button', { name: 'Upload a.jpg again' })).toBeNull();
  fireEvent.press(screen.getByRole('button', { name: 'Upload b.jpg again' }));
  expect(actions.onRetry).toHaveBeenCalledWith(files[1]);
});

test('if the same photo is attached twice, only the pressed one is removed', () => {
  show([photo('a.jpg'), photo('a.jpg')]);
  fireEvent.press(screen.getAllByRole('button', { name: 'Remove a.jpg' })[1] ?? screen.root);
  // The position is reported, since the URI can't tell the two copies apart.
  expect(actions.onRemove).toHaveBeenCalledWith(1);
});

test.each([
  [
    'on, with their size',
    [photo('a.jpg', { original: true, size: 2 * MB }), photo('b.jpg')],
    'Original · 2.0 MB',
  ],
  ['on, of unknown size', [photo('a.jpg', { original: true })], 'Original'],
  ['off', [photo('a.jpg', { size: 2 * MB })], 'Original'],
])('full-size pictures: %s', (_, files, text) => {
  show(files);
  expect(screen.getByText(text)).toBeTruthy();
});

test('without pictures there is no "Original" checkbox', () => {
  show([document('a.pdf', '')]);
  expect(screen.queryByRole('checkbox')).toBeNull();
});
