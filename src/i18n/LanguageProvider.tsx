/*
 * Provides the current language to components, along with a function to change it. The choice
 * object is told the user and the device's language, but the provider reads the result from
 * `useUiLanguage`, so a change takes effect through the translation module and not through state
 * kept here.
 */
import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react';
import { Platform } from 'react-native';
import { useDeviceLocaleTag } from '@/platform/system/locale';
import { createLanguageChoice, type LanguageAccount } from './languageChoice';
import { type ContentLanguage, copyLang, toUiLanguage, type UiLanguage } from './languages';
import { useUiLanguage } from './translation';

type Language = {
  /** For `useCopy` tables, which contain only English and Chinese. */
  language: ContentLanguage;
  uiLanguage: UiLanguage;
  setLanguage(language: UiLanguage): void;
};

/**
 * Null outside a provider, so that `useLanguage` throws there instead of quietly using some
 * default.
 */
const LanguageContext = createContext<Language | null>(null);

type Props = {
  userId?: string | null;
  account: LanguageAccount;
  children: ReactNode;
};

export function LanguageProvider({ userId = null, account, children }: Props) {
  // Created once per mounted provider. A different `account` in a later render is ignored.
  const [choice] = useState(() => createLanguageChoice(account));
  const uiLanguage = useUiLanguage();
  const deviceLanguage = toUiLanguage(useDeviceLocaleTag());

  useEffect(() => {
    choice.decide(userId, deviceLanguage);
    // React calls this before the next decision and on unmount. Like `choose` below, it is passed
    // on as a plain function and must work without `this`.
    return choice.stop;
  }, [choice, userId, deviceLanguage]);
  useEffect(() => {
    // Browsers use `lang` to choose the shapes of Chinese characters and the voice for reading aloud.
    if (Platform.OS === 'web') document.documentElement.lang = uiLanguage;
  }, [uiLanguage]);

  const value = useMemo(
    () => ({ language: copyLang(uiLanguage), uiLanguage, setLanguage: choice.choose }),
    [choice, uiLanguage],
  );
  return <LanguageContext value={value}>{children}</LanguageContext>;
}

export function useLanguage(): Language {
  const value = useContext(LanguageContext);
  if (!value) throw new Error('useLanguage must be used within <LanguageProvider>');
  return value;
}
