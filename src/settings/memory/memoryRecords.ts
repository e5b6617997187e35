import type { MemoryEntry, MemoryFact, MemoryState } from '@/api/endpoints/account/memory';
import { dayName } from '@/i18n/days';
import type { TextKey, Translate } from '@/i18n/translation';
import { getUiLanguage } from '@/i18n/translation';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { parseTs } from '@/lib/timestamps';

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

/**
 * "-5 °C", "--force", "*.ts" and "**bold**" begin a text, not a list. So may a number with a full stop:
 * "1. Januar: frei", "2. Stock: Ben".
 */
const LIST_MARKS = /^\s*(?:(?:[•·]|[-*](?=\s|$)|\d{1,2}(?:\)|、(?!\d)|\.(?=\s*$)))\s*)+/;

/** The items of an entry: what is shown of each, and its line as it was saved, below those that show nothing. */
function memoryItems({ text }: Pick<MemoryEntry, 'text'>): { shown: string; saved: string }[] {
  const items: { shown: string; saved: string }[] = [];
  let above = '';
  for (const line of (text ?? '').split('\n')) {
    const shown = line.replace(LIST_MARKS, '').trim();
    if (withoutHidden(shown)) {
      items.push({ shown, saved: above + line });
      above = '';
    } else above += `${line}\n`;
  }
  return items;
}

export const memoryLines = (entry: Pick<MemoryEntry, 'text'>): string[] =>
  memoryItems(entry).map(({ shown }) => shown);

/**
 * A new text of an entry, in the form that the entry has: lines that nobody has changed stay as they are, also in
 * what is not shown of them, and others join their list.
 */
export function asSaved(text: string, entry: MemoryEntry): string {
  const items = memoryItems(entry);
  const [first = ''] = /^[-*•·] /.exec(items[0]?.saved.trimStart() ?? '') ?? [];
  const bullet = items.every(({ saved }) => saved.trimStart().startsWith(first)) ? first : '';
  const lines = text.split('\n').map((line) => {
    const same = items.findIndex(({ shown }) => shown === line);
    const [item] = same < 0 ? [] : items.splice(same, 1);
    return item?.saved ?? (line.trim() && !LIST_MARKS.test(line) ? bullet + line : line);
  });
  const saved = lines.join('\n');
  return saved.length > TOPIC_TEXT_MAX ? text : saved;
}

/** It needs no bullet. */
export const beginsWithNumber = (line: string): boolean => /^\d+\.(?!\d)/.test(line);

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
