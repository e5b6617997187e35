/*
 * Draws one page of component samples, showing a single section at a time. A table maps a label to
 * a section component, and the chosen label is local state, so it starts again at Looks whenever
 * the page is mounted anew. Theme, text size and language are read from and written to their
 * shared hooks instead, so changing them here isn't limited to this page's own state. Each row of
 * options goes through the same generic pill picker.
 */
import { type ComponentType, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLanguage } from '@/i18n/LanguageProvider';
import { LANG_LABELS } from '@/i18n/languages';
import { PillButton } from '@/ui/controls/PillButton';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AvatarsSection } from './AvatarsSection';
import { ControlsSection } from './ControlsSection';
import { FormsSection } from './FormsSection';
import { HeadersSection } from './HeadersSection';
import { IconsSection } from './IconsSection';
import { LooksSection } from './LooksSection';
import { MenusSection } from './MenusSection';
import { SelectionSection } from './SelectionSection';
import { SettingsSection } from './SettingsSection';
import { SheetsSection } from './SheetsSection';
import { ToastSection } from './ToastSection';

/**
 * Each key is both the text on a pill and the lookup key for its section, so renaming a key also
 * renames the pill.
 */
export type GallerySections = Readonly<Record<string, ComponentType>>;

const KIT: GallerySections = {
  Looks: LooksSection,
  Icons: IconsSection,
  Controls: ControlsSection,
  Headers: HeadersSection,
  Avatars: AvatarsSection,
  Toast: ToastSection,
  Sheets: SheetsSection,
  Menus: MenusSection,
  Forms: FormsSection,
  'Settings pages': SettingsSection,
  Selection: SelectionSection,
};

/** Shows all components, for developers at /gallery. Its labels aren't translated. */
export function Gallery({ more = {} }: { more?: GallerySections }) {
  // `more` is spread last: an entry with a known key replaces the built-in section but keeps its
  // place in the row, and new keys follow at the end. With one new key, the 11 built-in pills
  // become 12.
  const sections = { ...KIT, ...more };
  const [shown, setShown] = useState('Looks');
  const { ui, preference, setPreference, fontPref, setFontPref } = useTheme();
  const { uiLanguage, setLanguage } = useLanguage();
  const column = useColumn();
  // `shown` is a plain string, so the lookup can miss, for example when `more` no longer holds the
  // chosen key. Looks is then drawn and no pill is highlighted. The capital letter matters, since
  // JSX would read a lowercase name as a built-in element.
  const Section = sections[shown] ?? LooksSection;
  return (
    <ListPage plain>
      <ScreenHeader title="Gallery" showBack={false} left={<DrawerButton />} />
      <ScrollView contentContainerStyle={[styles.page, column]} keyboardShouldPersistTaps="handled">
        <Choices options={Object.keys(sections)} value={shown} onChoose={setShown} />
        <Choices options={['system', 'light', 'dark']} value={preference} onChoose={setPreference} />
        <Choices options={['small', 'medium', 'large']} value={fontPref} onChoose={setFontPref} />
        <Choices options={LANG_LABELS.map(([code]) => code)} value={uiLanguage} onChoose={setLanguage} />
        <View style={ui.rowDivider} />
        <Section />
      </ScrollView>
    </ListPage>
  );
}

type ChoicesProps<Option> = {
  options: readonly Option[];
  value: Option;
  onChoose: (option: Option) => void;
};

/**
 * `Option` ties the three props together, so `onChoose` gets a member of the same union that
 * `value` has, without casts. The option text is also the React key, so options must be distinct.
 */
const Choices = <Option extends string>({ options, value, onChoose }: ChoicesProps<Option>) => (
  <View style={styles.choices}>
    {options.map((option) => (
      <PillButton
        key={option}
        small
        label={option}
        primary={option === value}
        onPress={() => onChoose(option)}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  page: { padding: space.lg, gap: space.lg },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
});
