import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';

type PageCounterProps = {
  /** Starts at 0. */
  page: number;
  count: number;
  centred?: boolean;
};

export function PageCounter({ page, count, centred = false }: PageCounterProps) {
  if (count < 2) return null;
  return (
    <View pointerEvents="none" style={[styles.place, centred ? styles.centre : styles.corner]}>
      <View style={styles.pill}>
        <Text style={styles.text}>
          {page + 1} / {count}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 12, right: 12 },
  corner: { bottom: 12, alignItems: 'flex-end' },
  centre: { bottom: 14, alignItems: 'center' },
  pill: { borderRadius: 12, paddingHorizontal: 10, paddingVertical: 4, backgroundColor: 'rgba(0,0,0,0.65)' },
  text: { color: '#fff', fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
});
