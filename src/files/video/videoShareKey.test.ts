/*
 * Checks that the key ignores origin, token, fragment and parameter order, and tolerates a broken
 * percent sign.
 */
import { videoShareKey } from './videoShareKey';

test.each([
  [
    'https://a.example/api/x/files/download?token=t&path=a%20b.mp4&as=meta#x',
    '/api/x/files/download?as=meta&path=a b.mp4',
  ],
  ['/api/x?token=t', '/api/x'],
  ['https://a.example/x?p=%', '/x?p=%'],
])('%s is known as %s', (address, key) => expect(videoShareKey(address)).toBe(key));
