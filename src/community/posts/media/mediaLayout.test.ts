/*
 * Checks the form that media gets and the heights that follow from it, on a card and on the post's
 * own page. Each row runs mediaForm, expectedPageShape and both height functions in turn.
 */
import { cardPictureHeight, expectedPageShape, mediaForm, pagePictureHeight } from './mediaLayout';

const post = (type: string, name: string, preview_url = '/p') => ({
  kind: 'file',
  file: { type, name, preview_url },
});

// The pairs are [card, page]. The upright document has shape 0.707, so its card shows 400 * 2 / 3
// = 267 and its page 400 * 1.05 = 420; slides are 16:9 and get 225 in both.
test.each([
  ['an app', { kind: 'app' }, 'app', [320, 420]],
  ['a video', post('video', 'sea.mp4'), 'picture', [300, 400]],
  ['a picture without its preview', post('image', 'sea.jpg', ''), 'bare', [0, 420]],
  ['a kind that has no pictures', post('archive', 'sea.zip'), 'bare', [0, 420]],
  ['an upright document', post('document', 'sea.pdf'), 'document', [267, 420]],
  ['slides', post('document', 'sea.pptx'), 'document', [225, 225]],
])('form and heights of %s at a width of 400', (_, media, form, heights) => {
  expect(mediaForm(media)).toBe(form);
  const shape = expectedPageShape(media);
  const shown = mediaForm(media);
  expect([cardPictureHeight(shown, 400, shape), pagePictureHeight(shown, 400, shape)]).toEqual(heights);
});

test('heights are limited for very wide pages and on tablets', () => {
  // Shape 3 is capped at 2.4, so 240 / 2.4 = 100; 900 * 1.05 = 945 is capped at 520.
  expect([cardPictureHeight('document', 240, 3), pagePictureHeight('app', 900, 1)]).toEqual([100, 520]);
});
