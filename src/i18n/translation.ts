import { useMemo } from 'react';
import { createStore } from '@/lib/store';
import { deviceLocaleTag } from '@/platform/system/locale';
import type { Translate } from './keyed/keyedTable';
import { lookUp, type TextSource, type TextValues } from './keyedLookup';
import { type ContentLanguage, copyLang, toUiLanguage, type UiLanguage } from './languages';
import { bringTexts, textsOf } from './textsOf';

export type { TextKey, Translate } from './keyed/keyedTable';

export const deviceDefault = (): UiLanguage => toUiLanguage(deviceLocaleTag());

let wanted = deviceDefault();
// The texts of another one may still have to come.
const current = createStore<UiLanguage>(bringTexts(wanted) ? 'en' : wanted);

export const getUiLanguage = (): UiLanguage => current.get();
export const getLanguage = (): ContentLanguage => copyLang(current.get());
export const useUiLanguage = (): UiLanguage => current.use();

/** Only the language choice calls this; people choose through `useLanguage`. The last language stays until the texts are there. */
export function applyLanguage(language: UiLanguage) {
  wanted = language;
  const coming = bringTexts(language);
  if (!coming) return current.set(language);
  void coming.then(() => {
    if (wanted === language) current.set(language);
  });
}

type Find = (key: string, values?: TextValues) => string;

function findIn(language: UiLanguage): Find {
  const codes: UiLanguage[] = language === 'en' ? ['en'] : [language, 'en'];
  const sources = codes.flatMap((code): TextSource[] => {
    const texts = textsOf(code);
    return texts ? [{ language: code, table: texts.table }] : [];
  });
  return (key, values) => lookUp(sources, key, values);
}

const lookUps = new Map<UiLanguage, Find>();

/** The look-up of one language, always the same function for it. */
function lookUpOf(language: UiLanguage): Find {
  const find = lookUps.get(language) ?? findIn(language);
  lookUps.set(language, find);
  return find;
}

/** Looks a text up in the language of the moment. Views take theirs from `useTranslation`, to follow a change. */
export const t: Translate = (key: string, values?: TextValues) => lookUpOf(current.get())(key, values);

export const i18n = {
  get language(): UiLanguage {
    return current.get();
  },
};

/** `t` is another function after a change of language, so that memoised rows draw anew. */
export function useTranslation(): { t: Translate; i18n: { readonly language: UiLanguage } } {
  const language = useUiLanguage();
  return useMemo(() => ({ t: lookUpOf(language), i18n: { language } }), [language]);
}
