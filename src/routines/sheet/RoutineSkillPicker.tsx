/*
 * Shows a routine's skill as a form row and opens a sheet to replace it. The parent owns the
 * selection: it arrives as `value`, and both the clear button and the sheet report back through
 * `onChange`, so the only state here is whether the sheet is open. One query finds the name of the
 * selected skill, and another fills the sheet.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session } from '@/api/session/session';
import { ComposerPickerSheet } from '@/composer/picker-sheet/ComposerPickerSheet';
import { skillName } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { skillListQuery, skillQuery } from '@/skills/skillQueries';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ChoiceButton, FormRow } from './FormRows';

type RoutineSkillPickerProps = {
  value: string | null;
  name: string;
  onChange: (skillId: string | null) => void;
};

export function RoutineSkillPicker({ value, name, onChange }: RoutineSkillPickerProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const [isPicking, setIsPicking] = useState(false);
  const ownerId = session.getUserId() ?? '';
  // The list is loaded only once the sheet is open and a user id is known. A missing user id
  // becomes an empty string, which keeps the query off.
  const skills = useQuery({ ...skillListQuery(ownerId), enabled: isPicking && ownerId !== '' });
  // Off while no skill is selected, so the empty id that stands in for null is never requested.
  const selectedSkill = useQuery({ ...skillQuery(ownerId, value ?? ''), enabled: value !== null });
  const label = t('bots.skills');
  // Falls back step by step: the loaded name in the user's language, then the name from the
  // parent, then the general label. The button therefore has a text while the skill loads or if it
  // can't be loaded.
  const selectedName = (selectedSkill.data && skillName(selectedSkill.data, i18n.language)) || name || label;
  const openPicker = () => setIsPicking(true);
  return (
    <>
      <FormRow label={label} onPress={openPicker}>
        <View style={styles.field}>
          {value !== null && (
            <Touchable
              rippleBorderless
              hitSlop={12}
              accessibilityLabel={t('roomBots.removeName', { name: label })}
              onPress={() => onChange(null)}
            >
              <Ionicons name="close-circle" size={20} color={colors.textDim} />
            </Touchable>
          )}
          <ChoiceButton
            label={label}
            value={value === null ? t('skills.none') : selectedName}
            onPress={openPicker}
          />
        </View>
      </FormRow>
      <ComposerPickerSheet
        kind="skills"
        visible={isPicking}
        skills={skills.data?.skills ?? undefined}
        categories={skills.data?.categories ?? undefined}
        selectedIds={value === null ? [] : [value]}
        loading={skills.isLoading}
        error={hasLoadFailed(skills)}
        onRetry={() => void skills.refetch()}
        onClose={() => setIsPicking(false)}
        onSkill={({ id }) => onChange(id)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  field: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
});
