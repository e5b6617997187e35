import { useMemo } from 'react';
import { createStore } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import { deviceLocaleTag } from '@/platform/system/locale';
import type { Translate } from './keyed/keyedTable';
import { lookUp, type TextSource, type TextValues } from './keyedLookup';
import { type ContentLanguage, copyLang, toUiLanguage, type UiLanguage } from './languages';
import { calendarDay } from './localClock';
import { bringTexts, textsOf } from './textsOf';
import { clientTimezone } from './timeZone';

export type { TextKey, Translate } from './keyed/keyedTable';

export const deviceDefault = (): UiLanguage => toUiLanguage(deviceLocaleTag());

const DAY_LOOK_MS = 60_000;
/** Also another one in another time zone: all times are drawn anew there. */
const today = () => `${calendarDay(new Date())} ${clientTimezone()}`;

let wanted = deviceDefault();
const current = createStore<{ language: UiLanguage; day: string }>({
  // The texts of another one may still have to come.
  language: bringTexts(wanted) ? 'en' : wanted,
  day: today(),
});

function change(next: { language?: UiLanguage; day?: string }) {
  const { language, day } = { ...current.get(), ...next };
  if (language !== getUiLanguage() || day !== current.get().day) current.set({ language, day });
}

/** Phones keep the app open for days, and on journeys: what was "today" when it was drawn is drawn anew as "yesterday". */
export function followDays() {
  const look = () => change({ day: today() });
  appState.subscribe(look);
  setInterval(look, DAY_LOOK_MS);
}

export const getUiLanguage = (): UiLanguage => current.get().language;
export const getLanguage = (): ContentLanguage => copyLang(getUiLanguage());
/** Whoever writes in it is drawn anew on another day, too. */
export const useUiLanguage = (): UiLanguage => current.use().language;
/** Another value each day, for what is worked out by days. */
export const useToday = (): string => current.use().day;

/** Only the language choice calls this; people choose through `useLanguage`. The last language stays until the texts are there. */
export function applyLanguage(language: UiLanguage) {
  wanted = language;
  const coming = bringTexts(language);
  if (!coming) return change({ language });
  void coming.then(() => {
    if (wanted === language) change({ language });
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
export const t: Translate = (key: string, values?: TextValues) => lookUpOf(getUiLanguage())(key, values);

export const i18n = {
  get language(): UiLanguage {
    return getUiLanguage();
  },
};

/** `t` is another function after a change of language, so that memoised rows draw anew. */
export function useTranslation(): { t: Translate; i18n: { readonly language: UiLanguage } } {
  const language = useUiLanguage();
  return useMemo(() => ({ t: lookUpOf(language), i18n: { language } }), [language]);
}
