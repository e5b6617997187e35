import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { actionProgressText } from '@/files/downloadProgress';
import type { ActionProgress } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';

export function ProgressPill({ progress, isVideo }: { progress: ActionProgress; isVideo: boolean }) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const text = actionProgressText(t, progress, isVideo);
  if (!text) return null;
  return (
    <View style={[styles.row, { top: top + 54 }]}>
      <Text style={styles.pill}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { position: 'absolute', left: 0, right: 0, zIndex: 1, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    paddingHorizontal: 12,
    paddingVertical: 5,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 13,
    lineHeight: 18,
    color: '#fff',
    backgroundColor: 'rgba(58,58,60,0.92)',
    fontVariant: ['tabular-nums'],
  },
});
