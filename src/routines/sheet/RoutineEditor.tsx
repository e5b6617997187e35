import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { connectorListQuery } from '@/skills/skillQueries';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { MAX_FIELD_HEIGHT } from '@/ui/forms/formStyles';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { TextInput } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cadenceText } from '../texts/cadence';
import { routineFooter } from '../texts/statusLines';
import { DetailsGroup } from './DetailsGroup';
import { FrequencyGroup } from './FrequencyGroup';
import { OPTION_MENUS, type OptionMenu } from './optionMenus';
import { MAX_INSTRUCTIONS_LENGTH } from './routineForm';
import type { RoutineEditing } from './useRoutineForm';

const MAX_NAME_LENGTH = 120;

const withoutLineBreaks = (text: string) => text.replace(/\s*[\r\n]+\s*/g, ' ');

type RoutineEditorProps = {
  editor: RoutineEditing;
  skillName: string;
  onFrequencyLayout: (event: LayoutChangeEvent) => void;
};

export function RoutineEditor({ editor, skillName, onFrequencyLayout }: RoutineEditorProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { form, saved, edit, saveOnBlur, error } = editor;
  const [menu, setMenu] = useState<OptionMenu | null>(null);
  const connectors = useQuery(connectorListQuery(session.getUserId() ?? ''));
  const { language } = i18n;
  const items =
    menu &&
    OPTION_MENUS[menu].items({ ...editor, connectors: connectors.data?.platforms ?? [], t, language });

  return (
    <>
      <SettingsGroup>
        <TextInput
          multiline
          submitBehavior="blurAndSubmit"
          returnKeyType="done"
          accessibilityLabel={t('routines.name')}
          placeholder={t('routines.namePlaceholder')}
          placeholderTextColor={colors.textFaint}
          maxLength={MAX_NAME_LENGTH}
          value={form.name}
          onChangeText={(text) => edit({ name: withoutLineBreaks(text) })}
          onBlur={() => saveOnBlur('name')}
          style={[styles.name, { color: colors.text }]}
        />
        <View style={[styles.separator, { backgroundColor: colors.border }]} />
        <TextInput
          multiline
          accessibilityLabel={t('routines.prompt')}
          placeholder={t('routines.promptPlaceholder')}
          placeholderTextColor={colors.textFaint}
          maxLength={MAX_INSTRUCTIONS_LENGTH}
          value={form.instructions}
          onChangeText={(instructions) => edit({ instructions })}
          onBlur={() => saveOnBlur('instructions')}
          style={[styles.instructions, { color: colors.text }]}
        />
      </SettingsGroup>
      <DetailsGroup editor={editor} skillName={skillName} onMenu={setMenu} />
      <View onLayout={onFrequencyLayout}>
        <FrequencyGroup editor={editor} onMenu={setMenu} />
      </View>
      {saved && (
        <SettingsNote>
          {[cadenceText(saved.schedule, t, language, saved.timezone), routineFooter(saved, t, language)].join(
            ' · ',
          )}
        </SettingsNote>
      )}
      <ErrorLine text={error} style={styles.error} />
      <SheetMenu
        visible={menu !== null}
        title={menu ? t(OPTION_MENUS[menu].title) : undefined}
        items={items ?? []}
        onClose={() => setMenu(null)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  name: {
    minHeight: 52,
    paddingHorizontal: 16,
    paddingVertical: 14,
    fontSize: 18,
    lineHeight: 24,
    fontWeight: '600',
    textAlignVertical: 'center',
  },
  separator: { height: StyleSheet.hairlineWidth, marginHorizontal: 16 },
  instructions: {
    minHeight: 120,
    maxHeight: MAX_FIELD_HEIGHT,
    paddingHorizontal: 16,
    paddingVertical: 14,
    fontSize: 16,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
  error: { marginTop: 12, marginBottom: 0, paddingHorizontal: 16 },
});
