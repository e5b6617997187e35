import { guessImageMime } from './pickedFile';

test.each([
  ['file:///a.b/IMG.HEIC?x=.png', 'image/heic'],
  ['content://media/12', 'image/jpeg'],
])('%s is %s', (uri, mime) => expect(guessImageMime(uri)).toBe(mime));
