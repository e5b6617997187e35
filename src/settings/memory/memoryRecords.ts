/*
 * Turns a `MemoryState` into what a page can show: the two entries about the user first, then the
 * topics, each with a name, a date and a one-line summary. The other helpers judge a text by
 * `memoryLines`, which strips list marks and drops blank lines, so an entry holding nothing but
 * bullets counts as empty in the count, the name and the summary alike. None of the functions
 * changes the state it is given.
 */
import type { MemoryEntry, MemoryFact, MemoryState } from '@/api/endpoints/account/memory';
import { dayName } from '@/i18n/days';
import { getUiLanguage, type TextKey, type Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';

export type { MemoryEntry, MemoryState };

export const ABOUT_YOU_IDS = ['profile', 'preferences'] as const;
export const TOPIC_TITLE_MAX = 40;
export const TOPIC_TEXT_MAX = 2000;

type AboutYouId = (typeof ABOUT_YOU_IDS)[number];

const NAMES: Readonly<Record<AboutYouId, TextKey>> = {
  profile: 'memory.profile',
  preferences: 'memory.preferences',
};
const EMPTY_TEXTS: Readonly<Record<AboutYouId, TextKey>> = {
  profile: 'memory.profileEmpty',
  preferences: 'memory.preferencesEmpty',
};

export const isAboutYou = (id: string): id is AboutYouId => ABOUT_YOU_IDS.some((one) => one === id);

/** Matches bullets and "1)", but not "1.", which may begin a date: "1. May: holiday". */
const LIST_MARK = /^\s*(?:[•·]|[-*](?=\s|$)|\d{1,2}(?:\)|、(?!\d)))\s*/;

/**
 * "- tea\n-\n2) milk" gives ["tea", "milk"]: a line that is only a mark disappears, so an index in
 * the result needn't be the line's index in the text.
 */
export const memoryLines = ({ text }: Pick<MemoryEntry, 'text'>): string[] =>
  (text ?? '')
    .split('\n')
    .map((line) => line.replace(LIST_MARK, '').trim())
    .filter(Boolean);

/**
 * True for "1. May", false for "1.5 litres", because no digit may follow the point.
 */
export const beginsWithNumber = (line: string): boolean => /^\d+\.(?!\d)/.test(line);

/**
 * Both ids are in the result, in the order of `ABOUT_YOU_IDS`. One without an entry gets an empty
 * text, so `entryOf` finds it before anything is written.
 */
export const aboutYou = ({ you }: MemoryState): MemoryEntry[] =>
  ABOUT_YOU_IDS.map((id) => you?.find((one) => one.id === id) ?? { id, text: '' });

const factTopic = ({ id, fact, created_at, updated_at }: MemoryFact): MemoryEntry => ({
  id,
  title: '',
  text: fact,
  created_at,
  updated_at,
});

/**
 * An empty `topics` array is used as it is; `facts` are converted only if `topics` is null or
 * undefined.
 */
export const topicsOf = ({ topics, facts }: MemoryState): readonly MemoryEntry[] =>
  topics ?? facts?.map(factTopic) ?? [];

export const entryOf = (memory: MemoryState, id: string): MemoryEntry | undefined =>
  [...aboutYou(memory), ...topicsOf(memory)].find((one) => one.id === id);

export const memoryCount = (memory: MemoryState): number =>
  [...aboutYou(memory), ...topicsOf(memory)].filter((entry) => memoryLines(entry).length > 0).length;

export const entryName = (entry: MemoryEntry, t: Translate): string =>
  isAboutYou(entry.id) ? t(NAMES[entry.id]) : entry.title || memoryLines(entry)[0] || '';

/**
 * Returns a title that is too long for the header, to be shown above the text; "" if the header can show the
 * title.
 */
export const longTitle = ({ id, title }: MemoryEntry): string =>
  !isAboutYou(id) && title && (title.length > TOPIC_TITLE_MAX || title.includes('\n')) ? title : '';

export const entryEmptyText = ({ id }: MemoryEntry, t: Translate): string =>
  t(isAboutYou(id) ? EMPTY_TEXTS[id] : 'memory.entryEmpty');

export function entryDate({ updated_at, created_at }: MemoryEntry): string {
  const time = parseTs(updated_at || created_at);
  return time ? dayName(time, getUiLanguage()) : '';
}

export function entrySummary(entry: MemoryEntry, t: Translate): { hint: string; date: string } {
  const lines = memoryLines(entry);
  if (!lines.length) return { hint: entryEmptyText(entry, t), date: '' };
  // For an untitled topic `entryName` already shows the first line, so the summary skips it:
  // "Tea\nGreen\nNo sugar" is named "Tea" and gets the hint "Green · No sugar".
  const isNamedByFirstLine = !isAboutYou(entry.id) && !entry.title;
  const joined = lines.slice(isNamedByFirstLine ? 1 : 0).join(' · ');
  const date = entryDate(entry);
  // A topic without further lines shows its date in their place.
  return joined ? { hint: joined, date } : { hint: date, date: '' };
}
