import type { Env, MarkdownIt } from 'markdown-it';
import { keepUnchangedAll, type MarkdownElement } from './markdownElement';
import { markdownTree } from './markdownTree';
import type { ParsedTexts } from './parsedTexts';
import { lastBlockCut, lastPartCut, OPEN_PARTS } from './safeCuts';

type Elements = readonly MarkdownElement[];
type Definitions = NonNullable<Env['references']>;

/**
 * Top-level blocks that are finished. They are parsed again only when a link that they refer to is defined
 * later: "[label]" may stand far above "[label]: https://…".
 */
type Section = { source: string; firstKey: number; elements: Elements; usedLinkLabels: ReadonlySet<string> };

/** A long list or table that is still growing, and its items or rows that are already finished. */
type GrowingPart = {
  elementsAbove: Elements;
  begunElement: MarkdownElement | undefined;
  /** How much of the text after the sections is already parsed. */
  length: number;
  /** The first two lines of a table. The parser needs them in front of the table's further rows. */
  tableHead: string;
  usedLinkLabels: ReadonlySet<string>;
};

const NO_GROWING_PART: GrowingPart = {
  elementsAbove: [],
  begunElement: undefined,
  length: 0,
  tableHead: '',
  usedLinkLabels: new Set(),
};

/**
 * Parses `finished + unfinished`. `finished` stays the same string over many updates, so that a long text
 * needn't be concatenated or compared.
 */
export type GrowingMarkdown = (unfinished: string, finished?: string) => Elements;

type Text = { finished: string; unfinished: string };

const textFrom = (offset: number, { finished, unfinished }: Text) =>
  offset < finished.length ? finished.slice(offset) + unfinished : unfinished.slice(offset - finished.length);

function isSameUntil(length: number, one: Text, other: Text): boolean {
  if (one.finished !== other.finished) {
    return (
      (one.finished + one.unfinished).slice(0, length) ===
      (other.finished + other.unfinished).slice(0, length)
    );
  }
  const unfinishedLength = Math.max(0, length - one.finished.length);
  return one.unfinished.slice(0, unfinishedLength) === other.unfinished.slice(0, unfinishedLength);
}

/**
 * Incremental parser for a text that mostly grows at its end. The beginning is settled in `sections`, and
 * `growingPart` holds the finished part of a long list or table. Only the text behind them is parsed again with
 * each update. Unchanged elements stay the same objects.
 */
export function growingMarkdown(parser: MarkdownIt): GrowingMarkdown {
  let last: Text & { elements: Elements } = { finished: '', unfinished: '', elements: [] };
  /** Length of the text in `sections`. */
  let settledLength = 0;
  /** The sections stay valid as long as the text doesn't change up to here. */
  let unchangedLength = 0;
  let growingPart = NO_GROWING_PART;
  let sections: Section[] = [];
  let settledElements: MarkdownElement[] = [];
  let settledLinks: Definitions = {};
  let links: Definitions = {};
  let unsettledElements: Elements = [];
  const parsedTexts: ParsedTexts = new Map();

  const parse = (
    source: string,
    knownLinks: Definitions,
    firstKey: number,
    begunElement?: MarkdownElement,
  ) => {
    const usedLabels = new Set<string>();
    const definitions: Definitions = { ...knownLinks };
    const references = new Proxy(definitions, {
      get(all, label) {
        if (typeof label !== 'string') return undefined;
        usedLabels.add(label);
        return all[label];
      },
    });
    const tokens = parser.parse(source, { references, parsedTexts });
    return { tokens, elements: markdownTree(tokens, firstKey, begunElement), definitions, usedLabels };
  };

  const reset = () => {
    settledLength = 0;
    unchangedLength = 0;
    growingPart = NO_GROWING_PART;
    sections = [];
    settledElements = [];
    settledLinks = {};
  };

  const settle = (source: string, elements: Elements, usedLinkLabels: ReadonlySet<string>) => {
    sections.push({ source, firstKey: settledElements.length, elements, usedLinkLabels });
    settledElements.push(...elements);
  };

  const reparseSectionsUsing = (changedLabels: readonly string[]) => {
    for (const section of sections) {
      if (!changedLabels.some((label) => section.usedLinkLabels.has(label))) continue;
      const { elements } = parse(section.source, links, section.firstKey);
      section.elements = keepUnchangedAll(section.elements, elements);
      settledElements.splice(section.firstKey, section.elements.length, ...section.elements);
    }
  };

  return (unfinished, finished = '') => {
    const hasReturns = finished.includes('\r') || unfinished.includes('\r');
    const text = hasReturns
      ? { finished: '', unfinished: (finished + unfinished).replace(/\r\n?/g, '\n') }
      : { finished, unfinished };
    if (text.finished === last.finished && text.unfinished === last.unfinished) return last.elements;
    if (!isSameUntil(unchangedLength, last, text)) reset();
    last = { ...text, elements: parseUnsettled(textFrom(settledLength, text)) };
    return last.elements;
  };

  function parseUnsettled(source: string): Elements {
    const firstKey = settledElements.length;
    const { elementsAbove, begunElement, length, tableHead, usedLinkLabels } = growingPart;
    const unread = tableHead + source.slice(length);
    const { tokens, definitions, ...parsed } = parse(
      unread,
      settledLinks,
      firstKey + elementsAbove.length,
      begunElement,
    );

    const changedLabels = changedLinks(links, definitions);
    // The finished items of the growing list or table may refer to a changed link, so they are parsed again.
    if (changedLabels.length && begunElement) {
      growingPart = NO_GROWING_PART;
      return parseUnsettled(source);
    }
    links = definitions;
    if (changedLabels.length) reparseSectionsUsing(changedLabels);

    unsettledElements = keepUnchangedAll(unsettledElements, [...elementsAbove, ...parsed.elements]);
    const all = [...settledElements, ...unsettledElements];
    const usedLabels = new Set([...usedLinkLabels, ...parsed.usedLabels]);
    const definesLinks = Object.keys(definitions).length > Object.keys(settledLinks).length;
    const lines = unread.split('\n');
    const inSource = (offsetInUnread: number) => length + offsetInUnread - tableHead.length;

    // Everything above the last finished block is settled.
    const cut = lastBlockCut(tokens, lines);
    if (cut) {
      const settledText = source.slice(0, inSource(cut.offset));
      if (definesLinks) settledLinks = parse(settledText, settledLinks, firstKey).definitions;
      const blocks = elementsAbove.length + cut.blocks;
      settle(settledText, unsettledElements.slice(0, blocks), usedLabels);
      unsettledElements = unsettledElements.slice(blocks);
      unchangedLength = settledLength + inSource(cut.unchangedLength);
      settledLength += settledText.length;
      growingPart = NO_GROWING_PART;
      return all;
    }
    // The text is still within one block. If that is a long list or table, its finished items aren't parsed again.
    const partCut = definesLinks ? null : lastPartCut(tokens, lines);
    const lastElement = unsettledElements.at(-1);
    const growingElement = lastElement?.type === 'table' ? lastElement.children.at(-1) : lastElement;
    if (partCut && growingElement) {
      growingPart = {
        elementsAbove: unsettledElements.slice(0, -1),
        begunElement: { ...growingElement, children: growingElement.children.slice(0, -OPEN_PARTS) },
        length: inSource(partCut.offset),
        tableHead: partCut.head,
        usedLinkLabels: usedLabels,
      };
      unchangedLength = settledLength + inSource(partCut.unchangedLength);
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
