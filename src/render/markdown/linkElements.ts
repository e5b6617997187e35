import type { Token } from 'markdown-it';
import { signsInSight } from '@/lib/namesSite';
import { type SignsBeside, siteBeside } from '../links/linkPlace';
import {
  holdsPicture,
  type MarkdownElement,
  makeElement,
  piecesAroundPictures,
  textElement,
  textIn,
} from './markdownElement';

/** A text may have thousands of links without a gap. */
const ENOUGH_SIGNS = 100;

/** What is seen next to a link, in the order of the text: it tells whether a word or an address goes on there. */
export function signsBeside(tokens: readonly Token[], link: number, side: -1 | 1): string {
  let signs = '';
  for (let at = link + side; signs.length < ENOUGH_SIGNS && !/\s/.test(signs); at += side) {
    const token = tokens[at];
    if (!token) break;
    const isBreak = /^(?:image|softbreak|hardbreak)$/.test(token.type);
    const seen = isBreak ? '\n' : signsInSight(token.content);
    signs = side < 0 ? seen + signs : signs + seen;
  }
  return signs;
}

/** Longer words may fill the screen. */
const LONG_WORDS = 200;

const wordsOf = (elements: readonly MarkdownElement[]) => elements.map(textIn).join('').trim();

/** Whether the site of a link stands before it: long words, or a picture after words, would push it out of sight. */
const isSiteFirst = (children: readonly MarkdownElement[]) =>
  wordsOf(children).length > LONG_WORDS ||
  wordsOf(children.slice(0, Math.max(0, children.findIndex(holdsPicture)))) !== '';

/** A link. One that leads out of the app comes with its site, since its words may say anything. */
export function linkElements(
  { attributes, children }: Pick<MarkdownElement, 'attributes' | 'children'>,
  beside: SignsBeside,
): readonly MarkdownElement[] {
  const link = (parts: Partial<MarkdownElement>) => piecesAroundPictures(makeElement('link', 0, parts));
  const site = siteBeside(children.map(textIn).join(''), attributes.href ?? '', beside);
  if (!site) return link({ attributes, children });
  // Nothing but a picture: its site is there to be pressed.
  if (!wordsOf(children))
    return link({ attributes, children: [...children, textElement(`(\u200e${site})`)] });
  const named = { ...attributes, site };
  const words = link({ attributes: named, children });
  return isSiteFirst(children)
    ? [makeElement('site', 0, { attributes: { ...named, at: 'start' } }), ...words]
    : [...words, makeElement('site', 0, { attributes: named })];
}
