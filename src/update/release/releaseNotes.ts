import type { UiLanguage } from '@/i18n/languages';
import { cutText } from '@/lib/cutText';
import { type Fields, isRecord } from '@/lib/isRecord';
import type { AppRelease, OtaNote } from './releaseRecord';

const MOST_OTA_LINES = 8;
/** Whatever the server sends: a poster must stay readable, and quick to draw. */
const MOST_LETTERS = 20_000;
const MOST_LETTERS_IN_LINE = 300;

const BULLET = /^[•·*-]\s*/;
const HEADING = /[:：]$/;

const FURTHER = { ja: 'ja', ko: 'ko', es: 'es', 'pt-BR': 'pt', id: 'id', vi: 'vi' } as const;

/** The names under which texts in a language stand, the best first. Chinese is never replaced by English. */
const codesOf = (language: UiLanguage) => {
  if (language === 'zh-CN') return ['zh'] as const;
  if (language === 'zh-TW') return ['tw', 'zh'] as const;
  return language === 'en' ? (['en'] as const) : ([FURTHER[language], 'en'] as const);
};

const linesOf = (text: string): string[] =>
  cutText(text, MOST_LETTERS)
    .split('\n')
    .map((line) => cutText(line.trim().replace(BULLET, ''), MOST_LETTERS_IN_LINE));

/** What a newer build brings, one line for each. Notes that were written for another version don't count. */
export function releaseNotes(
  build: AppRelease['android'],
  version: string,
  language: UiLanguage,
): readonly string[] {
  if (!build || (build.notes_version && build.notes_version !== version)) return [];
  const text = codesOf(language).map((code) => build[`notes_${code}`]);
  const lines = linesOf(text.find(Boolean) ?? '').filter((line) => line && !HEADING.test(line));
  return [...new Set(lines)];
}

/** The lines of one note about the app's own code, which come as a list or as a text. */
export function noteLines(value: unknown): readonly string[] {
  const texts = Array.isArray(value) ? value.slice(0, MOST_LETTERS) : [value];
  return texts
    .flatMap((text) => (typeof text === 'string' ? linesOf(text) : []))
    .filter(Boolean)
    .slice(0, MOST_OTA_LINES);
}

/** Each member may be written in two ways: notesEn or notes_en. */
function memberOf(note: Fields, name: string, code: string): unknown {
  const joined = name + code.charAt(0).toUpperCase() + code.slice(1);
  return joined in note ? note[joined] : note[`${name}_${code}`];
}

type ChosenNote = {
  /** It describes what was made from then on. */
  after: number;
  level: 'feature' | 'fix';
  lines: readonly string[];
  slides: readonly string[];
  prompt: string;
};

/** The newest note that was written before an update of the app's own code was made. */
export function otaNotesFor(
  release: AppRelease | null,
  madeAt: Date | null,
  language: UiLanguage,
): ChosenNote | null {
  const given = release?.ota?.notes;
  const notes: readonly OtaNote[] = Array.isArray(given) ? given : isRecord(given) ? [given] : [];
  const limit = madeAt?.getTime() ?? Number.NaN;
  let chosen: { note: OtaNote; after: number } | null = null;
  for (const note of notes) {
    const after = typeof note.after === 'string' ? Date.parse(note.after) : Number.NaN;
    if (after <= limit && !(chosen && after <= chosen.after)) chosen = { note, after };
  }
  if (!chosen) return null;

  const { note, after } = chosen;
  const codes = codesOf(language);
  const prompts = codes.map((code) => memberOf(note, 'prompt', code));
  const prompt = prompts.find((one) => one !== undefined && one !== null);
  return {
    after,
    level: note.level === 'feature' ? 'feature' : 'fix',
    lines:
      codes.map((code) => noteLines(memberOf(note, 'notes', code))).find(({ length }) => length > 0) ?? [],
    slides: Array.isArray(note.slides)
      ? note.slides.filter((one): one is string => typeof one === 'string' && one !== '')
      : [],
    prompt: typeof prompt === 'string' ? prompt.trim() : '',
  };
}
