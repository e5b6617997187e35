/*
 * Keeps the state of one browser tab and applies clicks, drags, scrolling and typing to it. Areas
 * of parts count from the top of the page, while points count from the top of the visible window,
 * so scrollTop is added or subtracted between the two. Opening a tab and going to an address both
 * begin from the same blank state, which drops texts, focus and slider position.
 */
import { randomUUID } from 'node:crypto';
import { splitGraphemes } from 'unicode-segmenter/grapheme';
import { isIn, type Point, type Size, within } from '../core/geometry';
import { addressOf, type PagePart, START_PAGE, type WebPage, webPage } from './webPages';

export const KNOB_WIDTH = 90;
/** This close to its end, a slider counts as moved all the way. */
const ARRIVED = 12;

export type Tab = {
  readonly id: string;
  url: string;
  page: WebPage;
  scrollTop: number;
  /** Values of the fields; for secret ones only as many dots. */
  texts: Map<string, string>;
  focus: string | null;
  slid: number;
};

/**
 * Builds a new Map on each call, so no two tabs or pages share their texts. It leaves out the id:
 * goTo copies these fields over the existing tab, which stays the same object with the same id.
 */
const atStart = (url: string) => ({
  url,
  page: webPage(url),
  scrollTop: 0,
  texts: new Map(),
  focus: null,
  slid: 0,
});

export const openTab = (url = START_PAGE): Tab => ({ id: randomUUID(), ...atStart(addressOf(url)) });
export const goTo = (tab: Tab, url: string) => void Object.assign(tab, atStart(addressOf(url)));

/**
 * A click at y 100 in a tab scrolled by 300 looks for the part at 400 on the page.
 */
export const partAt = ({ page, scrollTop: top }: Tab, { x, y }: Point) =>
  page.parts.find(({ area }) => isIn({ x, y: y + top }, area));

export function clickPart(tab: Tab, part: PagePart | undefined) {
  // A click beside all parts, or on anything but a field, takes the focus away, so later typing
  // goes nowhere.
  tab.focus = part?.kind === 'field' ? part.name : null;
  if (part?.kind === 'link' || part?.kind === 'button') goTo(tab, part.to);
}

/** The areas in which a touch drags instead of scrolling. */
export const dragAreas = ({ page, scrollTop: top }: Tab): number[][] =>
  page.parts.flatMap(({ kind, area }) =>
    kind === 'slider' ? [[area.x, area.y - top, area.width, area.height]] : [],
  );

/** Moves a slider. True once it is at its end. */
export function slide(tab: Tab, part: PagePart, x: number): boolean {
  // The knob's left edge can travel the width of the slider less the knob: 440 - 90 = 350. The
  // pointer holds the knob by its middle, so a pointer 385 from the left edge gives 385 - 45 =
  // 340, which is above 350 - 12 = 338 and counts as arrived.
  const way = part.area.width - KNOB_WIDTH;
  tab.slid = within(x - part.area.x - KNOB_WIDTH / 2, 0, way);
  return tab.slid > way - ARRIVED;
}

export function scroll(tab: Tab, dy: number, { height }: Size) {
  // On a page shorter than the window the difference is negative; the inner maximum makes the
  // upper bound 0, so such a page doesn't scroll.
  tab.scrollTop = within(tab.scrollTop + dy, 0, Math.max(0, tab.page.height - height));
}

const fieldNamed = ({ page }: Tab, name: string | null) =>
  page.parts.find((part) => part.kind === 'field' && part.name === name);

export function write(tab: Tab, name: string | null, text: string) {
  const field = fieldNamed(tab, name);
  if (field?.kind !== 'field') return;
  // The text of a secret field is never stored, just one dot per visible character, so an emoji of
  // several code units gives one dot.
  tab.texts.set(field.name, field.isSecret ? '•'.repeat([...splitGraphemes(text)].length) : text);
}

export function type(tab: Tab, text: string) {
  // Works for secret fields too: three stored dots plus two typed letters are counted again as
  // five characters and give five dots.
  if (tab.focus) write(tab, tab.focus, (tab.texts.get(tab.focus) ?? '') + text);
}

export function pressKey(tab: Tab, key: unknown) {
  if (!tab.focus) return;
  // Splitting by visible characters lets Backspace remove a whole emoji or accented letter instead
  // of half of it.
  const letters = [...splitGraphemes(tab.texts.get(tab.focus) ?? '')];
  if (key === 'Backspace') tab.texts.set(tab.focus, letters.slice(0, -1).join(''));
  // Enter presses the first button of the page, whichever field has the focus. On a page without a
  // button, clickPart gets undefined and only clears the focus.
  if (key === 'Enter')
    clickPart(
      tab,
      tab.page.parts.find(({ kind }) => kind === 'button'),
    );
}
