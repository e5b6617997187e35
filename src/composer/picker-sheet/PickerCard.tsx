/*
 * Draws one row of the picker as a card with a pill. A connector's card is a single button, since
 * choosing is all it offers. A skill's card has two: the texts open the preview, and the pill adds
 * or chooses the skill. The parent works out the state of the pill, and the card reports presses
 * with the whole row or skill, so one set of callbacks can serve all cards. The card is memoised,
 * which helps only while those callbacks stay the same between renders.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { EntryPill, EntryTexts, entryStyles } from '@/skills/EntryParts';
import type { PickerRow } from '@/skills/pickerLists';
import { SkillTile } from '@/skills/records/SkillTile';
import type { Skill } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';

/** What the button of a row does: it removes the choice, chooses the row, or first adds the skill. */
export type PillState = 'chosen' | 'use' | 'add';

type PickerCardProps = {
  row: PickerRow;
  pill: PillState;
  onChoose: (row: PickerRow) => void;
  onAdd: (skill: Skill) => void;
  onPreview: (skill: Skill) => void;
};

/**
 * `as const` keeps the values as literal translation keys instead of plain strings.
 */
const PILL_TEXTS = { chosen: 'composerPicker.chosen', use: 'customize.use', add: 'skills.add' } as const;
const ICON_SIZE = 44;

export const PickerCard = memo(function PickerCard({
  row,
  pill,
  onChoose,
  onAdd,
  onPreview,
}: PickerCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { name, description, source: connector, skill } = row;
  const text = t(PILL_TEXTS[pill]);
  const card = [entryStyles.card, pageCard(colors)];
  // A row has either a connector or a skill, so `skill` can be used without a check after this
  // branch.
  if (connector) {
    return (
      <Touchable
        accessibilityState={{ selected: pill === 'chosen' }}
        onPress={() => onChoose(row)}
        style={({ pressed }) => [card, pressed && entryStyles.pressed]}
      >
        <View style={entryStyles.main}>
          <ConnectorBrand brand={connector} size={ICON_SIZE} radius={radius.md} />
          <EntryTexts name={name} description={description} />
        </View>
        <EntryPill text={text} isDimmed={pill === 'chosen'} />
      </Touchable>
    );
  }
  // The two buttons are siblings, not nested, so that screen readers can reach each one. The label
  // of the pill includes the skill's name, because the word on the pill alone would not tell which
  // row it belongs to.
  return (
    <View style={card}>
      <Touchable
        onPress={() => onPreview(skill)}
        style={({ pressed }) => [entryStyles.main, pressed && entryStyles.pressed]}
      >
        <View style={[entryStyles.rim, { borderColor: colors.border }]}>
          <SkillTile skill={skill} size={ICON_SIZE} radius={radius.md} />
        </View>
        <EntryTexts name={name} description={description} skill={skill} />
        <ScreenReaderText>{t('skills.details')}</ScreenReaderText>
      </Touchable>
      <Touchable
        once
        accessibilityLabel={`${pill === 'add' ? t('skills.addTitle') : text} ${name}`}
        accessibilityState={{ selected: pill === 'chosen' }}
        hitSlop={6}
        onPress={() => (pill === 'add' ? onAdd(skill) : onChoose(row))}
      >
        <EntryPill text={text} isDimmed={pill === 'chosen'} />
      </Touchable>
    </View>
  );
});
