import type { Env, MarkdownIt, Token } from 'markdown-it';
import { keepUnchangedAll, type MarkdownElement } from './markdownElement';
import { markdownTree } from './markdownTree';
import type { ReadTexts } from './readTexts';

type Elements = readonly MarkdownElement[];
type Definitions = NonNullable<Env['references']>;

/** Top-level blocks that later text can't change, except where it defines a link that they name. */
type Section = { source: string; firstKey: number; elements: Elements; linksAskedFor: ReadonlySet<string> };

/**
 * Reads the text that `finished` and `rest` make together. The first part is the same for many pieces of a growing
 * text: then nothing long is compared or put together.
 */
export type GrowingMarkdown = (rest: string, finished?: string) => Elements;

type Text = { finished: string; rest: string };

const textFrom = (place: number, { finished, rest }: Text) =>
  place < finished.length ? finished.slice(place) + rest : rest.slice(place - finished.length);

function sameUntil(place: number, one: Text, other: Text): boolean {
  if (one.finished !== other.finished) {
    return (one.finished + one.rest).slice(0, place) === (other.finished + other.rest).slice(0, place);
  }
  const inRest = Math.max(0, place - one.finished.length);
  return one.rest.slice(0, inRest) === other.rest.slice(0, inRest);
}

/**
 * Reads a text that mostly grows at its end. Only what can still change is parsed again, and whatever stays the same
 * is given as the same object.
 */
export function growingMarkdown(parser: MarkdownIt): GrowingMarkdown {
  let last: Text & { elements: Elements } = { finished: '', rest: '', elements: [] };
  let settledLength = 0;
  let sections: Section[] = [];
  let settledElements: MarkdownElement[] = [];
  let settledLinks: Definitions = {};
  let links: Definitions = {};
  let end: Elements = [];
  const readTexts: ReadTexts = new Map();

  const parse = (source: string, known: Definitions, firstKey: number) => {
    const asked = new Set<string>();
    const definitions: Definitions = { ...known };
    const references = new Proxy(definitions, {
      get(all, label) {
        if (typeof label !== 'string') return undefined;
        asked.add(label);
        return all[label];
      },
    });
    const tokens = parser.parse(source, { references, readTexts });
    return { tokens, elements: markdownTree(tokens, firstKey), definitions, asked };
  };

  const reset = () => {
    settledLength = 0;
    sections = [];
    settledElements = [];
    settledLinks = {};
  };

  const settle = (source: string, elements: Elements, linksAskedFor: ReadonlySet<string>) => {
    sections.push({ source, firstKey: settledElements.length, elements, linksAskedFor });
    settledElements.push(...elements);
  };

  /** Links may be defined below the text that names them. */
  const readAgainWhatNames = (changed: readonly string[]) => {
    for (const section of sections) {
      if (!changed.some((label) => section.linksAskedFor.has(label))) continue;
      const { elements } = parse(section.source, links, section.firstKey);
      section.elements = keepUnchangedAll(section.elements, elements);
      settledElements.splice(section.firstKey, section.elements.length, ...section.elements);
    }
  };

  return (rest, finished = '') => {
    const hasReturns = finished.includes('\r') || rest.includes('\r');
    const text = hasReturns
      ? { finished: '', rest: (finished + rest).replace(/\r\n?/g, '\n') }
      : { finished, rest };
    if (text.finished === last.finished && text.rest === last.rest) return last.elements;
    if (!sameUntil(settledLength, last, text)) reset();
    last = { ...text, elements: read(textFrom(settledLength, text)) };
    return last.elements;
  };

  function read(source: string): Elements {
    const firstKey = settledElements.length;
    const { tokens, definitions, asked, ...parsed } = parse(source, settledLinks, firstKey);
    const elements = keepUnchangedAll(end, parsed.elements);

    const changed = changedLinks(links, definitions);
    links = definitions;
    if (changed.length) readAgainWhatNames(changed);

    const cut = lastSafeCut(tokens, source);
    if (cut) {
      const before = source.slice(0, cut.offset);
      if (Object.keys(definitions).length > Object.keys(settledLinks).length) {
        settledLinks = parse(before, settledLinks, firstKey).definitions;
      }
      settle(before, elements.slice(0, cut.blocks), asked);
      settledLength += cut.offset;
    }
    end = cut ? elements.slice(cut.blocks) : elements;
    return [...settledElements, ...end];
  }
}

function changedLinks(before: Definitions, now: Definitions): string[] {
  const labels = new Set([...Object.keys(before), ...Object.keys(now)]);
  return [...labels].filter(
    (label) => before[label]?.href !== now[label]?.href || before[label]?.title !== now[label]?.title,
  );
}

/**
 * The last block that nothing before it can still take in: it follows a blank line, and its own first line is
 * complete. ("1" could become "1. " and continue a list.)
 */
function lastSafeCut(tokens: readonly Token[], source: string): { offset: number; blocks: number } | null {
  const blocks = tokens.filter(({ level, nesting }) => level === 0 && nesting >= 0);
  const lines = source.split('\n');
  for (let number = blocks.length - 1; number > 0; number -= 1) {
    const line = blocks[number]?.map?.[0] ?? 0;
    if (line === 0 || line >= lines.length - 1 || /[^ \t]/.test(lines[line - 1] ?? '')) continue;
    const before = lines.slice(0, line).reduce((length, { length: own }) => length + own + 1, 0);
    return { offset: before, blocks: number };
  }
  return null;
}
