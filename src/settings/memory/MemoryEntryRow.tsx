/*
 * Draws one entry of the memory as a pressable row: name, a dimmer line below, date and chevron.
 * The texts come from `entryName` and `entrySummary`, and pressing hands the entry's id to
 * `onOpen`.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { groupRowStyles } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { entryName, entrySummary, type MemoryEntry } from './memoryRecords';

/**
 * An entry that is alone in its group is both `first` and `last`, and then gets both of those
 * styles.
 */
type EntryRowProps = {
  entry: MemoryEntry;
  first: boolean;
  last: boolean;
  onOpen: (id: string) => void;
};

/**
 * `memo` skips the row while its props are unchanged. `onOpen` takes the id so that a list can
 * give the same function to each row, as `MemoryContent` does with its state setter.
 */
export const MemoryEntryRow = memo(function MemoryEntryRow({ entry, first, last, onOpen }: EntryRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const rowStyles = groupRowStyles(colors);
  const name = entryName(entry, t);
  const { hint, date } = entrySummary(entry, t);
  return (
    <Touchable
      onPress={() => onOpen(entry.id)}
      style={[styles.row, rowStyles.row, first && rowStyles.first, last && rowStyles.last]}
    >
      <View style={styles.texts}>
        {name !== '' && (
          <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
            {name}
          </Text>
        )}
        <Text numberOfLines={1} style={[styles.hint, { color: colors.textDim }]}>
          {hint}
        </Text>
      </View>
      {date !== '' && <Text style={[styles.date, { color: colors.textDim }]}>{date}</Text>}
      <Ionicons name="chevron-forward" size={16} color={colors.textDim} />
    </Touchable>
  );
});

/**
 * `texts` takes the width that is left, and `minWidth: 0` lets it shrink so that long lines are
 * cut off, while the date keeps its full width.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 10,
    outlineOffset: -2,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  hint: { marginTop: 2, fontSize: 14, lineHeight: 19 },
  date: { flexShrink: 0, fontSize: 12, lineHeight: 16 },
});
