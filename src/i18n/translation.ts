import { useMemo } from 'react';
import { createStore } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import { deviceLocaleTag } from '@/platform/system/locale';
import type { Translate } from './keyed/keyedTable';
import { lookUp, type TextSource, type TextValues } from './keyedLookup';
import { type ContentLanguage, copyLang, toUiLanguage, type UiLanguage } from './languages';
import { calendarDay } from './localClock';
import { loadTexts, textsOf } from './textsOf';
import { clientTimezone } from './timeZone';

export type { TextKey, Translate } from './keyed/keyedTable';

export const deviceDefault = (): UiLanguage => toUiLanguage(deviceLocaleTag());

const DAY_CHECK_MS = 60_000;
/** Texts with dates are drawn again when this changes: on the next day, or in another time zone. */
const dayAndZone = () => `${calendarDay(new Date())} ${clientTimezone()}`;

/** Differs from the current language while a browser is still loading the texts. */
let requestedLanguage = deviceDefault();
const current = createStore<{ language: UiLanguage; day: string }>({
  // English until a browser has loaded the texts.
  language: loadTexts(requestedLanguage) ? 'en' : requestedLanguage,
  day: dayAndZone(),
});

function update(next: { language?: UiLanguage; day?: string }) {
  const { language, day } = { ...current.get(), ...next };
  if (language !== getUiLanguage() || day !== current.get().day) current.set({ language, day });
}

/** Draws dates again when a new day begins: an app that stays open for days must turn "today" into "yesterday". */
export function watchForNewDay() {
  const checkDay = () => update({ day: dayAndZone() });
  appState.subscribe(checkDay);
  setInterval(checkDay, DAY_CHECK_MS);
}

export const getUiLanguage = (): UiLanguage => current.get().language;
export const getLanguage = (): ContentLanguage => copyLang(getUiLanguage());
/** Also redraws the view when a new day begins, because dates change their wording. */
export const useUiLanguage = (): UiLanguage => current.use().language;
export const useToday = (): string => current.use().day;

/**
 * Called by `createLanguageChoice`; screens use `useLanguage`. The previous language stays until the new
 * texts have loaded.
 */
export function applyLanguage(language: UiLanguage) {
  requestedLanguage = language;
  const loading = loadTexts(language);
  if (!loading) return update({ language });
  void loading.then(() => {
    if (requestedLanguage === language) update({ language });
  });
}

type Translator = (key: string, values?: TextValues) => string;

function createTranslator(language: UiLanguage): Translator {
  const codes: UiLanguage[] = language === 'en' ? ['en'] : [language, 'en'];
  const sources = codes.flatMap((code): TextSource[] => {
    const texts = textsOf(code);
    return texts ? [{ language: code, table: texts.table }] : [];
  });
  return (key, values) => lookUp(sources, key, values);
}

const translators = new Map<UiLanguage, Translator>();

function translatorOf(language: UiLanguage): Translator {
  const translator = translators.get(language) ?? createTranslator(language);
  translators.set(language, translator);
  return translator;
}

/** Views use `useTranslation` instead, so that they are drawn again when the language changes. */
export const t: Translate = (key: string, values?: TextValues) => translatorOf(getUiLanguage())(key, values);

export const i18n = {
  get language(): UiLanguage {
    return getUiLanguage();
  },
};

/** `t` is another function after a change of language, so that memoized rows are drawn again. */
export function useTranslation(): { t: Translate; i18n: { readonly language: UiLanguage } } {
  const language = useUiLanguage();
  return useMemo(() => ({ t: translatorOf(language), i18n: { language } }), [language]);
}
