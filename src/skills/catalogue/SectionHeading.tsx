/*
 * Draws a section's title and, if the section has `more`, a link that passes the stored
 * `viewChange` to `onMore`.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { LibrarySection, ViewChange } from './catalogueSections';

type SectionHeadingProps = { section: LibrarySection; onMore: (jump: ViewChange) => void };

export function SectionHeading({ section: { title, more }, onMore }: SectionHeadingProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // `catalogueCells` makes heading cells only for sections with a title, so the fallback just
  // satisfies the optional type.
  const name = title ? t(title) : '';
  // The count is the whole total, not the number of hidden rows: 9 connectors with 8 shown give 9.
  // The spoken label adds the section's name, since several such links can be on the page, and
  // leaves out the arrow of the visible text.
  const link = more && t('skills.seeAll', { count: more.count });
  return (
    <View style={styles.heading}>
      <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
        {name}
      </Text>
      {more && (
        <Touchable
          accessibilityLabel={`${link} · ${name}`}
          hitSlop={8}
          onPress={() => onMore(more.viewChange)}
          style={styles.more}
        >
          <Text style={[styles.moreText, { color: colors.selected }]}>{`${link} ›`}</Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { minHeight: 44, flexDirection: 'row', alignItems: 'flex-end', gap: space.md, paddingBottom: 4 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  more: { minHeight: 32, justifyContent: 'flex-end' },
  moreText: { fontSize: 14, lineHeight: 20 },
});
