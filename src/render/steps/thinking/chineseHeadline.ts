/*
 * Turns a Chinese sentence into a headline by dropping openings and a leading subordinate clause,
 * then cutting at punctuation; a second function shortens what is still too long.
 */
import { ZH_BREAKS, ZH_FILLERS, ZH_MODALS, ZH_OPENERS } from './headlineWords';
import { anyOf } from './patterns';

const MAX_LENGTH = 28;
const MIN_CUT_LENGTH = 6;

// 好像 ("it seems") begins like a filler but isn't one.
const FILLERS = new RegExp(`^(?:(?!好像)${anyOf(ZH_FILLERS)}[，,、：:]?\\s*)+`);
/**
 * A modal before 了, 过, 着 or 到 is part of a verb: "我想到" loses only 我.
 */
const FIRST_PERSON = new RegExp(`^(?:我们|我們|我)(?:${anyOf(ZH_MODALS)}(?![了过着到]))*`);
const LEAD_CLAUSE = new RegExp(`^(?=${anyOf(ZH_OPENERS)})[^，,；;：:]{3,40}[，,]\\s*(.{4,})$`);
const CLAUSE_END = /[，,；;：:（(]/g;
const BREAKS = new RegExp(`[，,、；;：:（(]|${anyOf(ZH_BREAKS)}`, 'g');

const withoutOpening = (text: string) => text.replace(FILLERS, '').replace(FIRST_PERSON, '');

/**
 * `matchAll` throws unless the pattern has the g flag.
 */
const breaksIn = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(({ index }) => index);

/** A short phrase for a Chinese sentence, without "我需要先" and the like at its start. */
export function chineseHeadline(sentence: string): string {
  const withoutStart = withoutOpening(sentence);
  const main = LEAD_CLAUSE.exec(withoutStart)?.[1];
  const clause = main ? withoutOpening(main) : withoutStart;
  // Without a break at index 6 or later, `end` is undefined and the whole clause stays.
  const end = breaksIn(clause, CLAUSE_END).find((index) => index >= MIN_CUT_LENGTH);
  return clause.slice(0, end).trim();
}

export function shortChineseHeadline(headline: string): string {
  if (headline.length <= MAX_LENGTH) return headline;
  const end = breaksIn(headline, BREAKS).findLast((index) => index >= MIN_CUT_LENGTH && index <= MAX_LENGTH);
  return headline.slice(0, end ?? MAX_LENGTH);
}
