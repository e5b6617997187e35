/*
 * Lets the user choose the appearance and language and open the notification settings. Both
 * choices share one menu: a tap on a row stores its name in `openMenu`, which selects the title
 * and items of the sheet. The choices themselves live in the theme and language providers, so a
 * new choice comes back through their hooks and updates the row's value.
 */
import { useState } from 'react';
import { useLanguage } from '@/i18n/LanguageProvider';
import { LANG_LABELS } from '@/i18n/languages';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { HAS_APP_SETTINGS } from '@/platform/system/systemLinks';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { Appearance } from '@/ui/theme/themeChoice';
import { openNotificationSettings } from './openNotificationSettings';

/**
 * The menu lists the appearances in this order.
 */
const APPEARANCES: readonly (readonly [Appearance, TextKey])[] = [
  ['system', 'settings.themeSystem'],
  ['light', 'settings.themeLight'],
  ['dark', 'settings.themeDark'],
];

/**
 * `as const` keeps the texts as literal keys, which `t` can check.
 */
const TITLES = { appearance: 'settings.appearance', language: 'settings.language' } as const;

export function GeneralCard() {
  const { t } = useTranslation();
  const toast = useToast();
  const { preference, setPreference } = useTheme();
  const { uiLanguage, setLanguage } = useLanguage();
  // One state for both menus means that they can't be open at once; null means closed.
  const [openMenu, setOpenMenu] = useState<'appearance' | 'language' | null>(null);

  // Built anew at each render, so the selected item follows the current preference. Appearances
  // are translated, while the languages show their labels as listed.
  const choices: Record<'appearance' | 'language', MenuItem[]> = {
    appearance: APPEARANCES.map(([appearance, label]) => ({
      label: t(label),
      selected: appearance === preference,
      onPress: () => setPreference(appearance),
    })),
    language: LANG_LABELS.map(([language, label]) => ({
      label,
      selected: language === uiLanguage,
      onPress: () => setLanguage(language),
    })),
  };
  // If no item is selected, the result is undefined and the row gets no value.
  const selectedLabel = (items: readonly MenuItem[]) => items.find(({ selected }) => selected)?.label;

  // The language row is the last one only where the app has no system settings to open; otherwise
  // the notifications row follows it. Closing the sheet also clears its title and items, as they
  // depend on the same state.
  return (
    <>
      <SettingsLabel>{t('settingsHome.general')}</SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          icon="contrast-outline"
          label={t('settings.appearance')}
          value={selectedLabel(choices.appearance)}
          onPress={() => setOpenMenu('appearance')}
        />
        <SettingsRow
          icon="language-outline"
          label={t('settings.language')}
          value={selectedLabel(choices.language)}
          onPress={() => setOpenMenu('language')}
          last={!HAS_APP_SETTINGS}
        />
        {HAS_APP_SETTINGS && (
          <SettingsRow
            icon="notifications-outline"
            label={t('settings.notifications')}
            onPress={() => openNotificationSettings(() => toast.show(t('errors.generic'), 'error'))}
            last
          />
        )}
      </SettingsGroup>
      <SheetMenu
        visible={openMenu !== null}
        title={openMenu ? t(TITLES[openMenu]) : undefined}
        items={openMenu ? choices[openMenu] : []}
        onClose={() => setOpenMenu(null)}
      />
    </>
  );
}
