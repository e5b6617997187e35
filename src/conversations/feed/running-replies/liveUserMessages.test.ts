/*
 * Checks how the content of a sent message becomes attachment blocks: plain text and unknown types
 * are dropped, and files in the sandbox get a download address.
 */
import { liveAttachmentBlocks } from './liveUserMessages';

test('attachments get an address that can be shown', () => {
  const path = 'a b.png';
  const blocks = liveAttachmentBlocks('c', [
    'Look',
    { type: 'image_ref', file_path: path, name: 'Boat' },
    { type: 'image' },
    { type: 'audio_ref', sandbox_path: path, name: 'Hello', dur: 3 },
    { type: 'attachment', href: '/files/1', name: 'List', size: 3 },
    { type: 'sticker' },
  ]);
  // The space in the path may be encoded in either way.
  const inSandbox = expect.stringMatching(/\/sandbox\/c\/files\/download\?path=a(\+|%20)b\.png/);
  expect(blocks).toMatchObject([
    { type: 'image', src: inSandbox, alt: 'Boat' },
    { type: 'attachment', href: '', size: 0 },
    { type: 'audio', src: inSandbox, dur: 3 },
    { type: 'attachment', href: expect.stringMatching(/\/files\/1$/), size: 3 },
  ]);
  // Without attachments, the result is undefined rather than an empty list.
  expect(liveAttachmentBlocks('c', ['Only text'])).toBeUndefined();
});
