import { downloadProgressText } from '@/files/downloadProgress';
import { videoShareKey } from './videoShareKey';

test.each([
  [
    'https://a.example/api/x/files/download?token=t&path=a%20b.mp4&as=meta#x',
    '/api/x/files/download?as=meta&path=a b.mp4',
  ],
  ['/api/x?token=t', '/api/x'],
  ['https://a.example/x?p=%', '/x?p=%'],
])('%s is known as %s', (address, key) => expect(videoShareKey(address)).toBe(key));

test.each([
  [1_048_576, 4_194_304, '1.0 / 4.0 MB'],
  [512_000, 1_000_000, '500 / 977 KB'],
  [300, 0, '1 KB'],
  [2_000_000, 0, '1.9 MB'],
])('%p of %p bytes: %s', (received, total, text) =>
  expect(downloadProgressText({ received, total })).toBe(text),
);
