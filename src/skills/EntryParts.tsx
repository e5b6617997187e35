/*
 * Holds the shared parts of a list entry: its texts, its button-like pill and the styles for the
 * card around them. `EntryTexts` shows up to three lines and drops those that have nothing to say,
 * while the list that uses these parts handles presses.
 */
import { StyleSheet, View } from 'react-native';
import { matchedSkillsText } from '@/i18n/catalogNames';
import { formatStars } from '@/i18n/formatStars';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { Skill } from './records/skill';

type EntryTextsProps = { name: string; description: string; skill?: Skill };

export function EntryTexts({ name, description, skill }: EntryTextsProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  // `||` and not `??`, so an empty match text falls back to the description too.
  const secondLine = matchedSkillsText(skill?.matched, t, i18n.language) || description;
  const stars = skill && formatStars(skill.stars, i18n.language);
  // With stars formatted as `1.2K` and the repo `a/b` this gives `★ 1.2K · a/b`. A missing part is
  // dropped along with its separator. The user's own skills, and entries that are no skill, get no
  // third line.
  const thirdLine = skill && !skill.mine && [stars && `★ ${stars}`, skill.repo].filter(Boolean).join(' · ');
  return (
    <View style={entryStyles.texts}>
      <Text numberOfLines={2} style={[styles.name, { color: colors.text }]}>
        {name}
      </Text>
      {!!secondLine && (
        <Text numberOfLines={2} style={[styles.second, { color: colors.textDim }]}>
          {secondLine}
        </Text>
      )}
      {!!thirdLine && (
        <Text numberOfLines={1} style={[styles.third, { color: colors.textDim }]}>
          {thirdLine}
        </Text>
      )}
    </View>
  );
}

/** Only the look of a button: the view around it handles the press. `isDimmed` marks what is already added. */
export function EntryPill({ text, isDimmed = false }: { text: string; isDimmed?: boolean }) {
  // A dimmed pill loses its background as well as its strong text colour, but keeps its size, so
  // the row does not shift when an entry is added.
  const { colors } = useTheme();
  return (
    <View style={[styles.pill, !isDimmed && { backgroundColor: pageSurfaces(colors).pill }]}>
      <Text numberOfLines={1} style={[styles.pillText, { color: isDimmed ? colors.textDim : colors.text }]}>
        {text}
      </Text>
    </View>
  );
}

/**
 * `minWidth: 0` lets the texts shrink and be cut off instead of pushing the pill out of the row.
 * The negative `outlineOffset` draws the focus outline inside the rounded edge.
 */
export const entryStyles = StyleSheet.create({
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
});

const styles = StyleSheet.create({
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
