import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatStars } from '@/i18n/formatStars';
import { skillName } from '@/i18n/recordNames';
import { useTranslation } from '@/i18n/translation';
import type { PickerRow } from '@/skills/pickerLists';
import { SkillTile } from '@/skills/records/SkillTile';
import type { Skill } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { HiddenText } from '@/ui/text/HiddenText';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type PillState = 'chosen' | 'use' | 'add';

type PickerCardProps = {
  row: PickerRow;
  pill: PillState;
  onChoose: (row: PickerRow) => void;
  /** Of skills: into the account, and to be looked at. */
  onAdd: (skill: Skill) => void;
  onPreview: (skill: Skill) => void;
};

const PILL_TEXTS = { chosen: 'composerPicker.chosen', use: 'customize.use', add: 'skills.add' } as const;

/** One skill or connector. A connector is chosen with a press anywhere; a skill shows its details first. */
export const PickerCard = memo(function PickerCard({
  row,
  pill,
  onChoose,
  onAdd,
  onPreview,
}: PickerCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { name, source, skill } = row;
  const text = t(PILL_TEXTS[pill]);
  const card = [styles.card, { backgroundColor: pageSurfaces(colors).card }];
  if (source) {
    return (
      <Touchable
        accessibilityState={{ selected: pill === 'chosen' }}
        onPress={() => onChoose(row)}
        style={({ pressed }) => [card, pressed && styles.pressed]}
      >
        <View style={styles.main}>
          <ConnectorBrand brand={source} size={MARK} radius={radius.md} />
          <Texts row={row} />
        </View>
        <Pill pill={pill} text={text} />
      </Touchable>
    );
  }
  return (
    <View style={card}>
      <Touchable
        onPress={() => onPreview(skill)}
        style={({ pressed }) => [styles.main, pressed && styles.pressed]}
      >
        <View style={[styles.rim, { borderColor: colors.border }]}>
          <SkillTile skill={skill} size={MARK} radius={radius.md} />
        </View>
        <Texts row={row} />
        <HiddenText>{t('skills.details')}</HiddenText>
      </Touchable>
      <Touchable
        accessibilityLabel={`${pill === 'add' ? t('skills.addTitle') : text} ${name}`}
        accessibilityState={{ selected: pill === 'chosen' }}
        hitSlop={6}
        onPress={() => (pill === 'add' ? onAdd(skill) : onChoose(row))}
      >
        <Pill pill={pill} text={text} />
      </Touchable>
    </View>
  );
});

function Texts({ row: { name, description, skill } }: { row: PickerRow }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const comma = i18n.language.startsWith('zh') ? '、' : ', ';
  const matched = (skill?.matched ?? []).map((part) => skillName(part, i18n.language)).filter(Boolean);
  const second = matched.length ? t('skills.matched', { names: matched.join(comma) }) : description;
  const stars = skill && formatStars(skill.stars, i18n.language);
  const third = skill && !skill.mine && [stars && `★ ${stars}`, skill.repo].filter(Boolean).join(' · ');
  return (
    <View style={styles.texts}>
      <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
        {name}
      </Text>
      {!!second && (
        <Text numberOfLines={1} style={[styles.second, { color: colors.textDim }]}>
          {second}
        </Text>
      )}
      {!!third && (
        <Text numberOfLines={1} style={[styles.third, { color: colors.textDim }]}>
          {third}
        </Text>
      )}
    </View>
  );
}

function Pill({ pill, text }: { pill: PillState; text: string }) {
  const { colors } = useTheme();
  const isChosen = pill === 'chosen';
  return (
    <View style={[styles.pill, !isChosen && { backgroundColor: pageSurfaces(colors).pill }]}>
      <Text numberOfLines={1} style={[styles.pillText, { color: isChosen ? colors.textDim : colors.text }]}>
        {text}
      </Text>
    </View>
  );
}

const MARK = 44;
const styles = StyleSheet.create({
  card: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingRight: 12,
    borderRadius: radius.xl,
  },
  main: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
    paddingVertical: 12,
    borderRadius: radius.xl,
    outlineOffset: -2,
  },
  pressed: { opacity: 0.7 },
  rim: { borderWidth: StyleSheet.hairlineWidth, borderRadius: radius.md },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  second: { fontSize: 14, lineHeight: 20 },
  third: { fontSize: 13, lineHeight: 18 },
  pill: {
    minWidth: 52,
    height: 32,
    paddingHorizontal: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
  },
  pillText: { fontSize: 14, fontWeight: '500' },
});
