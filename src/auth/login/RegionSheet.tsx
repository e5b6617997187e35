/*
 * Shows a bottom sheet with a scrolling list of regions, each row giving a flag, a name in the
 * interface language and a calling code. It keeps no state of its own: the parent decides what is
 * visible and selected, and a tap hands the whole row to `onPick`. The sheet doesn't call
 * `onClose` after a pick, so closing it then is up to the parent.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { DialRow } from '../phone/callingCodes';
import { flagForRegion } from '../phone/phoneNumbers';
import { loginCopy } from './loginCopy';

type Props = {
  visible: boolean;
  onClose: () => void;
  regions: readonly DialRow[];
  /**
   * Compared with a row's `cc`, so it must be a region code and not a calling code.
   */
  selected: string;
  onPick: (row: DialRow) => void;
};

export function RegionSheet({ visible, onClose, regions, selected, onPick }: Props) {
  const copy = useCopy(loginCopy);
  const language = copyLang(useUiLanguage());
  const { colors } = useTheme();
  // The list scrolls by itself, so the sheet's own scrolling is off. `extraData` makes the rows
  // redraw when the selection or language changes, since `regions` can stay the same array.
  return (
    <BottomSheet visible={visible} onClose={onClose} scrollable={false} contentStyle={styles.sheet}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.regionTitle}
      </Text>
      <FlatList
        data={regions}
        keyExtractor={(row) => row.cc}
        extraData={[selected, language]}
        initialNumToRender={14}
        renderItem={({ item: row }) => {
          // Regions can share a calling code, as the US and Canada share +1, so `dial` couldn't
          // tell them apart.
          const isSelected = row.cc === selected;
          const text = {
            color: isSelected ? colors.accent : colors.text,
            fontSize: 16,
            fontWeight: isSelected ? '600' : '400',
          } as const;
          return (
            <Touchable
              accessibilityState={{ selected: isSelected }}
              onPress={() => onPick(row)}
              style={styles.row}
            >
              <Text style={text}>{flagForRegion(row.cc)}</Text>
              <Text style={[text, styles.name]}>{row.name[language]}</Text>
              <Text style={[text, !isSelected && { color: colors.textDim }]}>+{row.dial}</Text>
              <View style={styles.mark}>
                {isSelected && <Ionicons name="checkmark" size={18} color={colors.accent} />}
              </View>
            </Touchable>
          );
        }}
      />
    </BottomSheet>
  );
}

/**
 * The mark keeps its width in unselected rows too, so the calling codes line up.
 */
const styles = StyleSheet.create({
  sheet: { height: '65%' },
  title: { marginBottom: 8, fontSize: 17, fontWeight: '600', textAlign: 'center' },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  name: { flex: 1 },
  mark: { width: 18 },
});
