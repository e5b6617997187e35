import type { MemoryEntry, MemoryFact, MemoryState } from '@/api/endpoints/account/memory';
import { dayName } from '@/i18n/days';
import type { TextKey, Translate } from '@/i18n/translation';
import { getUiLanguage } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { withoutUnseenSigns } from '@/lib/unseenSigns';

export type {
  GlobalInstructions,
  MemoryEntry,
  MemoryFact,
  MemoryState,
} from '@/api/endpoints/account/memory';

/** The entries that are always there, in the order in which they stand. */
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

// "-5 °C" and "**bold**" begin a text, not a list.
const LIST_MARK = /^\s*(?:[•·]|\*(?!\*)|-(?!\d))\s*/;
const NUMBER = /^\s*(\d+)(?:\.(?!\d)|[)、])\s*/;

/** Other numbers belong to what is said: "24. Dezember", "1. FC Köln". */
const isCounted = (lines: readonly string[]) =>
  lines.length > 1 && lines.every((line, index) => Number(NUMBER.exec(line)?.[1]) === index + 1);

/** The items of an entry, without the marks of the list that they stood in. */
export function memoryLines({ text }: Pick<MemoryEntry, 'text'>): string[] {
  const lines = (text ?? '').split(/\r\n|\r|\n/).filter(withoutUnseenSigns);
  const mark = isCounted(lines) ? NUMBER : LIST_MARK;
  return lines.map((line) => line.replace(mark, '').trim()).filter(withoutUnseenSigns);
}

export const aboutYou = ({ you }: MemoryState): MemoryEntry[] =>
  ABOUT_YOU_IDS.map((id) => you?.find((one) => one.id === id) ?? { id, text: '' });

const factTopic = ({ id, fact, created_at, updated_at }: MemoryFact): MemoryEntry => ({
  id,
  title: '',
  text: fact,
  created_at,
  updated_at,
});

export const topicsOf = ({ topics, facts }: MemoryState): readonly MemoryEntry[] =>
  topics ?? facts?.map(factTopic) ?? [];

export const entryOf = (memory: MemoryState, id: string): MemoryEntry | undefined =>
  [...aboutYou(memory), ...topicsOf(memory)].find((one) => one.id === id);

export const memoryCount = (memory: MemoryState): number =>
  [...aboutYou(memory), ...topicsOf(memory)].filter((entry) => memoryLines(entry).length > 0).length;

export const entryName = (entry: MemoryEntry, t: Translate): string =>
  isAboutYou(entry.id) ? t(NAMES[entry.id]) : entry.title || memoryLines(entry)[0] || '';

/** The header would cut it off, and the assistant goes by all of it. "" for others. */
export const longTitle = ({ id, title }: MemoryEntry): string =>
  !isAboutYou(id) && title && (title.length > TOPIC_TITLE_MAX || title.includes('\n')) ? title : '';

export const entryEmptyText = ({ id }: MemoryEntry, t: Translate): string =>
  t(isAboutYou(id) ? EMPTY_TEXTS[id] : 'memory.entryEmpty');

export function entryDate({ updated_at, created_at }: MemoryEntry): string {
  const time = parseTs(updated_at || created_at);
  return time ? dayName(time, getUiLanguage()) : '';
}

/** What stands below the name of an entry, and the date beside it. */
export function entrySummary(entry: MemoryEntry, t: Translate): { hint: string; date: string } {
  const lines = memoryLines(entry);
  if (!lines.length) return { hint: entryEmptyText(entry, t), date: '' };
  const isNamedByFirstLine = !isAboutYou(entry.id) && !entry.title;
  const joined = lines.slice(isNamedByFirstLine ? 1 : 0).join(' · ');
  const date = entryDate(entry);
  return joined ? { hint: joined, date } : { hint: date, date: '' };
}
