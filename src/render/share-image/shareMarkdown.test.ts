/*
 * Checks how `cleanShareMarkdown` turns replies and typed messages into the text of a share image,
 * and how `cutShareMarkdown` cuts that text at its limits. Each table row holds a name or an input
 * and the exact string or object expected, and the small helpers write the fenced blocks that
 * cards and pictures should become. The last test measures time instead of output, since patterns
 * that backtrack could make a long reply very slow.
 */
import { cutShareMarkdown } from './cutShareMarkdown';
import { SHARE_CARD_INFO, SHARE_IMAGE_INFO } from './shareBlocks';
import { cleanShareMarkdown } from './shareMarkdown';

const ID = 'ca4d0000-0000-4000-8000-000000000001';
/**
 * The results are compared as whole strings and `JSON.stringify` writes keys in the order they
 * were set, so `data` has to list its keys in the same order as the real block.
 */
const card = (data: object) => `\`\`\`${SHARE_CARD_INFO}\n${JSON.stringify(data)}\n\`\`\``;
const image = (data: object) => `\`\`\`${SHARE_IMAGE_INFO}\n${JSON.stringify(data)}\n\`\`\``;
const build = (data: object) => `<qelbuild>${JSON.stringify(data)}</qelbuild>`;

/**
 * The slash in the conversation id and the slash and space in the path show that both are encoded:
 * `c/1` becomes `c%2F1`, and `made/the film.mp4` becomes `made%2Fthe%20film.mp4`.
 */
const video = { file: 'made/the film.mp4', name: 'film.mp4', conversation_id: 'c/1' };

test.each([
  [
    'a platform card',
    `Look: <qelplatform>{"id":"${ID}"}</qelplatform>`,
    `Look:\n\n${card({ kind: 'platform', id: ID })}`,
  ],
  ['a card with a wrong id', '<qelplatform>{"id":"1"}</qelplatform>', ''],
  [
    'a card without a closing tag',
    '<qelmap>{"name":"Porto"}\nNext',
    `${card({ kind: 'map', label: 'Map', title: 'Porto' })}\n\nNext`,
  ],
  [
    'a title with a backtick',
    '<qelskill>{"name":"`ls`"}</qelskill>',
    card({ kind: 'skill', label: 'Skill', title: '`ls`' }).replace(/`ls`/, '\\u0060ls\\u0060'),
  ],
  [
    'an assistant',
    'Ask <qelbot id="a"></qelbot>',
    `Ask\n\n${card({ kind: 'bot', label: 'Assistant', id: 'a' })}`,
  ],
  ['a failed build', build({ status: 'failed', title: 'App' }), ''],
  [
    'a built file',
    build({ resourceType: 'file', title: 'Report.PDF', fileId: 'f', version: 2 }),
    card({ kind: 'file', title: 'Report.PDF', label: 'File', ext: 'pdf', fileId: 'f', version: 2 }),
  ],
  [
    'a built video',
    build({ resourceType: 'file', file: video }),
    image({
      src: '/api/sandbox/c%2F1/files/download?path=made%2Fthe%20film.mp4',
      alt: 'film.mp4',
      video: true,
    }),
  ],
  ['a reply cut off in a card', 'Before\n<qelbuild>{"jobId":"1","ti', 'Before'],
  ['sources and comments', 'A<!-- not for you --> b<sources>[1]</sources>', 'A b'],
  [
    'the same inside code',
    '`<!-- a -->` and `<qelmap>{"q":"x"}</qelmap> y`',
    '`<!-- a -->` and `<qelmap>{"q":"x"}</qelmap> y`',
  ],
  ['an open tag inside code', '```\n<qelmap>\n```\nAfter', '```\n<qelmap>\n```\nAfter'],
  [
    'a picture in a list',
    '- ![Sea](/img/sea(1).png)\n- text',
    `${image({ src: '/img/sea(1).png', alt: 'Sea' })}\n\n- text`,
  ],
  [
    'a linked video',
    '[![](https://a.b/v.mp4?kind=video)](https://a.b)',
    image({ src: 'https://a.b/v.mp4', video: true }),
  ],
  ['pictures without a place', '| ![a](/a.png) b |\n![c](c.png)d', '|  b |\nd'],
  [
    'source marks',
    'So it is [1, 2][3](https://a.b) [Nature](qelcite:4), but not `a[1]` or [1, 100]<sources>[1] a [2] b</sources>',
    'So it is  , but not `a[1]` or [1, 100]',
  ],
  ['the place of a chart', 'Sales grew[图表 1]. `[图表 1]`', 'Sales grew. `[图表 1]`'],
  ['tasks', '- [ ] one\n- [x] two', '- ☐ one\n- ☑ two'],
  ['a formula in one line', '$$ E = mc^2 $$\nyes', '```\nE = mc^2\n```\nyes'],
  ['a formula in several lines', '$$\na\n\nb\n$$\nyes', '```\na\nb\n```\nyes'],
  ['a formula that never ends', 'See\n$$\na', 'See\n```\na\n```'],
  ['HTML', '10<sup>6</sup> <b>so</b> many, a<b and c>d<br>end', '10⁶ **so** many, a<b and c>d\nend'],
  ['signs that are no markup', '2*3*4 `2*3*4`', '2\\*3\\*4 `2*3*4`'],
  ['joined emojis', 'a\u200bb 👩‍👧', 'ab 👩‍👧'],
])('%s in a shared reply', (_, text, shown) => {
  // The language is given because card labels such as "Map" depend on it, and the default would be
  // the language of the interface.
  expect(cleanShareMarkdown(text, 'en')).toBe(shown);
});

test.each([
  ['![a](b.png) [1] <!-- mine -->', '![a](b.png) [1] <!-- mine -->'],
  ['What is <qelmap> for?', 'What is <qelmap> for?'],
  ['Here\n<qelloc>{"name":"Home"}</qelloc>', 'Here'],
])('what people wrote stays: %s', (text, shown) => {
  // In plain mode a product tag goes only if `jsonBody` accepts its body. That's why the place
  // disappears, while a lone `<qelmap>` in a question stays, like pictures, source marks and
  // comments.
  expect(cleanShareMarkdown(text, 'en', { plain: true })).toBe(shown);
});

const PICTURE = image({ src: '/a.png' });

test.each([
  [
    'fits',
    `ab\n\n${PICTURE}\n\ncd`,
    10,
    1,
    { text: `ab\n\n${PICTURE}\n\ncd`, chars: 8, blocks: 1, cut: false },
  ],
  ['no block left', `ab\n\n${PICTURE}\n\ncd`, 10, 0, { text: 'ab\n\n', chars: 4, blocks: 0, cut: true }],
  [
    'too long',
    `ab\n\n${PICTURE}\n\ncd`,
    7,
    1,
    { text: `ab\n\n${PICTURE}\n\nc`, chars: 7, blocks: 1, cut: true },
  ],
  ['inside an emoji', 'ab😀', 3, 0, { text: 'ab', chars: 3, blocks: 0, cut: true }],
])('a text is cut at the limits: %s', (_, text, chars, blocks, expected) => {
  // Blocks don't count as characters: "ab" and "cd" with their four line breaks make 8. The emoji
  // takes two UTF-16 units, so a limit of 3 would split it. It's left out whole, yet `chars` still
  // reports 3.
  expect(cutShareMarkdown(text, chars, blocks)).toEqual(expected);
});

test("a reply full of unfinished links doesn't take long", () => {
  const timeOf = (piece: string) => {
    // `repeat` rounds its count down, so each text has nearly the same length: a piece of 12
    // characters is repeated 16,666 times, which makes 199,992.
    const text = piece.repeat(200_000 / piece.length);
    // Takes the fastest of three runs, because other programs may slow one down.
    const times = [1, 2, 3].map(() => {
      const began = performance.now();
      cleanShareMarkdown(text, 'en');
      return performance.now() - began;
    });
    return Math.min(...times);
  };
  // The slower of two ordinary texts, one long line and many short ones, is the measure. Comparing
  // with it instead of a fixed time keeps the test independent of the machine's speed.
  const usual = Math.max(timeOf('Some words. '), timeOf('Some words.\n'));
  for (const piece of ['![', '[1](', '[a](qelcite:', '[TOOL_MARKER:']) {
    expect(timeOf(piece)).toBeLessThan(50 * usual);
  }
});
