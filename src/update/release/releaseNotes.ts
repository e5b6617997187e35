import type { AppRelease } from '@/api/endpoints/devices/appReleases';
import type { UiLanguage } from '@/i18n/languages';
import { type Fields, isRecord } from '@/lib/isRecord';

/** Describes one over-the-air update. The server uses several spellings and types for the fields. */
type OtaNote = Readonly<Record<string, unknown>>;

const MAX_OTA_LINES = 8;

const BULLET = /^[•·*-]\s*/;
const HEADING = /[:：]$/;

/** How the release record spells languages. */
const NOTE_CODES = { ja: 'ja', ko: 'ko', es: 'es', 'pt-BR': 'pt', id: 'id', vi: 'vi' } as const;

/** Keys of the texts in a language and its fallbacks. Chinese never falls back to English. */
const languageCodes = (language: UiLanguage) => {
  if (language === 'zh-CN') return ['zh'] as const;
  if (language === 'zh-TW') return ['tw', 'zh'] as const;
  return language === 'en' ? (['en'] as const) : ([NOTE_CODES[language], 'en'] as const);
};

const linesOf = (text: string): string[] => text.split('\n').map((line) => line.trim().replace(BULLET, ''));

/** One line for each change of a build. Empty if the notes were written for another version. */
export function releaseNotes(
  build: AppRelease['android'],
  version: string,
  language: UiLanguage,
): readonly string[] {
  if (!build || (build.notes_version && build.notes_version !== version)) return [];
  const text = languageCodes(language).map((code) => build[`notes_${code}`]);
  const lines = linesOf(text.find(Boolean) ?? '').filter((line) => line && !HEADING.test(line));
  return [...new Set(lines)];
}

/** `value` is a text, or a list of texts. */
export function noteLines(value: unknown): readonly string[] {
  const texts = Array.isArray(value) ? value : [value];
  return texts
    .flatMap((text) => (typeof text === 'string' ? linesOf(text) : []))
    .filter(Boolean)
    .slice(0, MAX_OTA_LINES);
}

/** The server uses two spellings, such as `notesEn` and `notes_en`. */
function localizedField(note: Fields, name: string, code: string): unknown {
  const joined = name + code.charAt(0).toUpperCase() + code.slice(1);
  return joined in note ? note[joined] : note[`${name}_${code}`];
}

type ChosenNote = {
  /** The note applies to versions made after this time, in ms since 1970. */
  after: number;
  level: 'feature' | 'fix';
  lines: readonly string[];
  slides: readonly string[];
  prompt: string;
};

/** The newest note that applies to a version made at `madeAt`, with all that the server says in it. */
export function otaNotesFor(
  release: AppRelease | null,
  madeAt: Date | null,
  language: UiLanguage,
): ChosenNote | null {
  const rawNotes = release?.ota?.notes;
  const notes: readonly OtaNote[] = Array.isArray(rawNotes) ? rawNotes : isRecord(rawNotes) ? [rawNotes] : [];
  const madeAtMs = madeAt?.getTime() ?? Number.NaN;
  let chosen: { note: OtaNote; after: number } | null = null;
  for (const note of notes) {
    const after = typeof note.after === 'string' ? Date.parse(note.after) : Number.NaN;
    const isNewest = !chosen || after > chosen.after;
    if (after <= madeAtMs && isNewest) chosen = { note, after };
  }
  if (!chosen) return null;

  const { note, after } = chosen;
  const codes = languageCodes(language);
  const prompts = codes.map((code) => localizedField(note, 'prompt', code));
  const prompt = prompts.find((value) => value !== undefined && value !== null);
  return {
    after,
    level: note.level === 'feature' ? 'feature' : 'fix',
    lines:
      codes.map((code) => noteLines(localizedField(note, 'notes', code))).find(({ length }) => length > 0) ??
      [],
    slides: Array.isArray(note.slides)
      ? note.slides.filter((value): value is string => typeof value === 'string' && value !== '')
      : [],
    prompt: typeof prompt === 'string' ? prompt.trim() : '',
  };
}
