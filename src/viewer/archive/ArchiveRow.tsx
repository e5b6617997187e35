import { StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ARCHIVE_ROW_HEIGHT } from '../viewerLimits';

type ArchiveRowProps = {
  icon: IconName;
  name: string;
  detail?: string;
  encrypted?: boolean;
  onPress: () => void;
};

export function ArchiveRow({ icon, name, detail, encrypted, onPress }: ArchiveRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={styles.row}>
      <View style={[styles.tile, { backgroundColor: colors.surfaceAlt }]}>
        <Ionicons name={icon} size={20} color={colors.textDim} />
      </View>
      <View style={[styles.texts, { borderBottomColor: colors.border }]}>
        <View style={styles.title}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.name, { color: colors.text }]}>
            {shownFileName(name)}
          </Text>
          {encrypted && <Ionicons name="lock-closed-outline" size={14} color={colors.textDim} />}
        </View>
        {detail && (
          <Text numberOfLines={1} style={[styles.detail, { color: colors.textDim }]}>
            {detail}
          </Text>
        )}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    height: ARCHIVE_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
  },
  tile: { width: 36, height: 36, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  texts: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    justifyContent: 'center',
    paddingRight: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 21 },
  detail: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
});
