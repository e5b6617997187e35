import { fillPlaceholders } from './fillPlaceholders';
import type { UiLanguage } from './languages';

/** Texts in named groups, at any depth. */
export type TextTable = { readonly [key: string]: string | TextTable };

export type TextSource = { language: UiLanguage; table: TextTable };

export type TextValues = Readonly<Record<string, string | number>> & { defaultValue?: string };

const TWO_FORMS: ReadonlySet<UiLanguage> = new Set(['en', 'es', 'pt-BR']);

function textAt(table: TextTable, path: string): string | null {
  let found: string | TextTable | undefined = table;
  for (const part of path.split('.')) {
    if (typeof found !== 'object' || !Object.hasOwn(found, part)) return null;
    found = found[part];
  }
  return typeof found === 'string' && found ? found : null;
}

// Written out, as the phone's engine has no plural rules.
function pluralSuffix(language: UiLanguage, count: number): string {
  if (!TWO_FORMS.has(language)) return '_0';
  const singular = count === 1 || (count === 0 && language === 'pt-BR');
  return singular ? '' : '_plural';
}

function textFrom({ language, table }: TextSource, path: string, count: unknown): string | null {
  const counted = typeof count === 'number' ? textAt(table, path + pluralSuffix(language, count)) : null;
  return counted ?? textAt(table, path);
}

/** The text at a path ("chat.steps_read") of the first source that has it; else the default, else the path. */
export function lookUp(sources: readonly TextSource[], path: string, values: TextValues = {}): string {
  for (const source of sources) {
    const text = textFrom(source, path, values.count);
    if (text !== null) return fillPlaceholders(text, values);
  }
  return values.defaultValue ?? path;
}
