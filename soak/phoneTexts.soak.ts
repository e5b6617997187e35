/*
 * Builds random markdown and checks that the phone's text view would show what was meant. As a
 * reply, the app's own tree is written back to markdown, read by the phone's parser and compared
 * with the tree letter by letter. As typed text, the result has to equal the input exactly, with
 * and without search marks. `asElement` and `lettersOf` bring both trees into one form, so that
 * differences in naming don't count.
 */
import assert from 'node:assert/strict';
import startParser from 'react-native-enriched-markdown/src/web/wasm/md4c';
import { settleCitationChips } from '@/render/citations/citationChipMarkup';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { messageParser } from '@/render/markdown/markdownParser';
import { markdownTree } from '@/render/markdown/markdownTree';
import { markdownBlocks, markdownWriter } from '@/render/message-text/markdownBlocks';
import { markSearchHit } from '@/render/search-text/searchHits';
import { typedText } from '@/render/selectable-text/typedText';
import type { Soak } from '../scripts/soak';
import { randomNumbers } from '../test/randomNumbers';

const TEXTS = 1500;
const LONGEST = 10;

/** Characters that have a meaning in markdown, between words. */
const PIECES = [
  ...'*_~`^=|#>-+!()[]<>\\$&.,，。:',
  ...['a', 'word', '你好', '“q”', '😀', '3', ' ', '   ', '\t', '\n', '\n\n', '\u00a0'],
  ...['**', '~~', '||', '==', '- ', '1. ', '> ', '# ', '---', '\n- ', '\n1. ', '\n  - ', '\n> ', '\n---\n'],
  ...['[x](https://a.b)', 'https://c.d/e?f=1&g=_h_', 'x@y.z', 'www.x.com', '&amp;', '&#42;', '<br>'],
];

type Read = { type: string; content?: string; attributes?: Record<string, string>; children?: Read[] };

/** The markdown parser of the phone's text view, which its library also ships for browsers. */
const parser = startParser().then((module) => {
  const read = module.cwrap('parseMarkdown', 'string', ['string', ...Array(9).fill('number')]);
  // Flags in order: no underline, formulas or subscripts; superscripts, optional highlights, hard breaks;
  // bare URLs become links.
  return (markdown: string, marks = false): Read =>
    JSON.parse(String(read(markdown, 0, 0, 1, 0, marks ? 1 : 0, 1, 0, 0, 1)));
});

/**
 * The two trees name the same look differently, such as `strong` and `Strong`; one shared word
 * makes their letters comparable.
 */
const LOOKS: Readonly<Record<string, string>> = {
  strong: 'bold',
  Strong: 'bold',
  em: 'italic',
  Emphasis: 'italic',
  s: 'struck',
  Strikethrough: 'struck',
  code_inline: 'code',
  Code: 'code',
  blockquote: 'quote',
  Blockquote: 'quote',
};

type Element = Pick<MarkdownElement, 'type' | 'content' | 'attributes'> & {
  children: readonly Element[];
};

const asElement = ({ type, content = '', attributes = {}, children = [] }: Read): Element => ({
  type,
  content,
  attributes,
  children: children.map(asElement),
});

/** Every visible character with its formatting. The nesting depth of lists is compared elsewhere. */
function lettersOf({ type, content, attributes, children }: Element, looks = ''): string[] {
  // The level comes from a type such as `heading2` or from the `level` attribute; both end as
  // `heading 2`.
  const level = /^heading(\d)$/.exec(type)?.[1] ?? attributes.level;
  const own = LOOKS[type] ?? (level ? `heading ${level}` : (attributes.href ?? attributes.url));
  // A look inside the same look adds nothing. An `a` in italics within bold gives
  // `a{bold}{italic}`, so the order of nesting counts.
  const all = own && !looks.includes(`{${own}}`) ? `${looks}{${own}}` : looks;
  // Whitespace and invisible marks aren't compared. Spreading goes by code point, which keeps `😀`
  // in one piece.
  const words = [...content.replace(/[\s\u200b\u200e]/g, '')].map((letter) => letter + all);
  return [...words, ...children.flatMap((child) => lettersOf(child, all))];
}

/** Emphasis inside or right behind the same emphasis may end elsewhere; nobody writes that. */
const repeats = ({ type, children }: Element, outer: readonly string[] = []): boolean =>
  (type in LOOKS && outer.includes(type)) ||
  children.some((child, place) => {
    const before = children[place - 1]?.type;
    return (child.type in LOOKS && child.type === before) || repeats(child, [...outer, type]);
  });

const BREAKS = ['LineBreak', 'SoftBreak'];
/**
 * Each break counts as one newline, so line ends can be compared with those that were typed.
 */
const shownText = ({ type, content = '', children = [] }: Read): string =>
  BREAKS.includes(type) ? '\n' : content + children.map(shownText).join('');

async function trial(seed: number) {
  const random = randomNumbers(seed);
  const parse = await parser;
  const one = () => PIECES[random(PIECES.length)] ?? '';
  const write = markdownWriter(() => []);
  const textsOf = (elements: readonly MarkdownElement[]) =>
    markdownBlocks(elements, write).flatMap((block) => ('markdown' in block ? [block.markdown] : []));

  for (let count = 0; count < TEXTS; count += 1) {
    // One to ten pieces joined without a gap, so neighbours can form new marks: `*` and `**`
    // become `***`.
    const text = Array.from({ length: 1 + random(LONGEST) }, one).join('');

    const elements = markdownTree(messageParser.parse(text, {}));
    // The whole reply is left out if one element can't be written as markdown, which gives null,
    // or repeats an emphasis.
    if (elements.every((element) => write(element) !== null && !repeats(element))) {
      const shown = textsOf(elements).flatMap((markdown) =>
        lettersOf(asElement(parse(settleCitationChips(markdown)))),
      );
      const wanted = elements.flatMap((element) => lettersOf(element));
      assert.deepEqual(shown, wanted, `reply ${JSON.stringify(text)}`);
    }

    // Blank texts are not held to the exact comparison below.
    if (!text.trim()) continue;
    // Only the first block is taken, so typed text that fell into several blocks would lose its
    // rest and fail.
    const [typed = ''] = textsOf(typedText(text));
    assert.equal(shownText(parse(typed)), text, 'typed text');
    // The piece looked for may not occur, and then there is nothing to check. Otherwise the marks
    // are read with highlights switched on and must not add or remove a visible character.
    const marked = markSearchHit(typed, one());
    if (marked) assert.equal(shownText(parse(marked, true)), text, `marks: ${marked}`);
  }
}

const soak: Soak = { name: "texts as the phone's text view reads them", trials: 40, trial };

export default soak;
