import type { Env, MarkdownIt } from 'markdown-it';
import { keepUnchangedAll, type MarkdownElement } from './markdownElement';
import { markdownTree } from './markdownTree';
import type { ParsedTexts } from './parsedTexts';
import { lastBlockCut, lastPartCut, OPEN_PARTS } from './safeCuts';

type Elements = readonly MarkdownElement[];
type Definitions = NonNullable<Env['references']>;

/**
 * Top-level blocks that are finished. They are parsed again only when a link that they refer to is defined
 * later.
 */
type Section = { source: string; firstKey: number; elements: Elements; linksAskedFor: ReadonlySet<string> };

/** A long list or table that is still growing, and its items or rows that are already finished. */
type GrowingPart = {
  above: Elements;
  part: MarkdownElement | undefined;
  /**
   * How much of the text after the sections is already parsed. The rest is parsed with `head` (the lines of a
   * table's head) in front of it.
   */
  length: number;
  head: string;
  linksAskedFor: ReadonlySet<string>;
};

const NO_GROWING_PART: GrowingPart = {
  above: [],
  part: undefined,
  length: 0,
  head: '',
  linksAskedFor: new Set(),
};

/**
 * Parses `finished + rest`. `finished` stays the same string over many updates, so that a long text needn't
 * be concatenated or compared.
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
 * Incremental parser for a text that mostly grows at its end. Only the part that can still change is parsed
 * again; unchanged elements stay the same objects.
 */
export function growingMarkdown(parser: MarkdownIt): GrowingMarkdown {
  let last: Text & { elements: Elements } = { finished: '', rest: '', elements: [] };
  let settledLength = 0;
  let unchangedLength = 0;
  let growingPart = NO_GROWING_PART;
  let sections: Section[] = [];
  let settledElements: MarkdownElement[] = [];
  let settledLinks: Definitions = {};
  let links: Definitions = {};
  let end: Elements = [];
  const parsedTexts: ParsedTexts = new Map();

  const parse = (source: string, known: Definitions, firstKey: number, part?: MarkdownElement) => {
    const asked = new Set<string>();
    const definitions: Definitions = { ...known };
    const references = new Proxy(definitions, {
      get(all, label) {
        if (typeof label !== 'string') return undefined;
        asked.add(label);
        return all[label];
      },
    });
    const tokens = parser.parse(source, { references, parsedTexts });
    return { tokens, elements: markdownTree(tokens, firstKey, part), definitions, asked };
  };

  const reset = () => {
    settledLength = 0;
    unchangedLength = 0;
    growingPart = NO_GROWING_PART;
    sections = [];
    settledElements = [];
    settledLinks = {};
  };

  const settle = (source: string, elements: Elements, linksAskedFor: ReadonlySet<string>) => {
    sections.push({ source, firstKey: settledElements.length, elements, linksAskedFor });
    settledElements.push(...elements);
  };

  /** A link may be defined below the text that refers to it. */
  const reparseSectionsNaming = (changed: readonly string[]) => {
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
    if (!sameUntil(unchangedLength, last, text)) reset();
    last = { ...text, elements: read(textFrom(settledLength, text)) };
    return last.elements;
  };

  function read(source: string): Elements {
    const firstKey = settledElements.length;
    const { above, part, length, head, linksAskedFor } = growingPart;
    const unread = head + source.slice(length);
    const { tokens, definitions, ...parsed } = parse(unread, settledLinks, firstKey + above.length, part);

    const changed = changedLinks(links, definitions);
    // The finished items of the growing list or table may refer to a changed link, so they are parsed again.
    if (changed.length && part) {
      growingPart = NO_GROWING_PART;
      return read(source);
    }
    links = definitions;
    if (changed.length) reparseSectionsNaming(changed);

    end = keepUnchangedAll(end, [...above, ...parsed.elements]);
    const all = [...settledElements, ...end];
    const asked = new Set([...linksAskedFor, ...parsed.asked]);
    const definesLinks = Object.keys(definitions).length > Object.keys(settledLinks).length;
    const lines = unread.split('\n');
    const inSource = (offsetInUnread: number) => length + offsetInUnread - head.length;

    const cut = lastBlockCut(tokens, lines);
    if (cut) {
      const before = source.slice(0, inSource(cut.offset));
      if (definesLinks) settledLinks = parse(before, settledLinks, firstKey).definitions;
      const blocks = above.length + cut.blocks;
      settle(before, end.slice(0, blocks), asked);
      end = end.slice(blocks);
      unchangedLength = settledLength + inSource(cut.sure);
      settledLength += before.length;
      growingPart = NO_GROWING_PART;
      return all;
    }
    const partCut = definesLinks ? null : lastPartCut(tokens, lines);
    const open = end.at(-1);
    const grown = open?.type === 'table' ? open.children.at(-1) : open;
    if (partCut && grown) {
      growingPart = {
        above: end.slice(0, -1),
        part: { ...grown, children: grown.children.slice(0, -OPEN_PARTS) },
        length: inSource(partCut.offset),
        head: partCut.head,
        linksAskedFor: asked,
      };
      unchangedLength = settledLength + inSource(partCut.sure);
    }
    return all;
  }
}

function changedLinks(before: Definitions, now: Definitions): string[] {
  const labels = new Set([...Object.keys(before), ...Object.keys(now)]);
  return [...labels].filter(
    (label) => before[label]?.href !== now[label]?.href || before[label]?.title !== now[label]?.title,
  );
}
