import { replySamples } from '../gallery/replySamples';
import { growingMarkdown } from './growingMarkdown';
import { messageParser } from './markdownParser';

const whole = (text: string) => growingMarkdown(messageParser)(text);

/** The same cuts in every run. */
function cutsOf(text: string, seed: number): number[] {
  let state = seed;
  const cuts: number[] = [];
  for (let end = 0; end < text.length; ) {
    state = (state * 48271) % 2147483647;
    end += 1 + (state % 40);
    cuts.push(end);
  }
  return cuts;
}

test.each(Object.keys(replySamples))('a growing text reads like a whole one: %s', (name) => {
  const text = replySamples[name] ?? '';
  for (const seed of [1, 2, 3]) {
    const read = growingMarkdown(messageParser);
    for (const end of cutsOf(text, seed)) {
      const part = text.slice(0, end);
      expect(read(part)).toEqual(whole(part));
    }
  }
});
