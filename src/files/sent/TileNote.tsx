/*
 * Centres an icon above a short text over the whole parent, both in one colour.
 */
import { StyleSheet, View } from 'react-native';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';

type TileNoteProps = { icon: IconName; text: string; color: string; lines?: number };

/**
 * The parent gives the size. Touches pass through to it, and text beyond two lines is cut unless
 * lines says otherwise.
 */
export const TileNote = ({ icon, text, color, lines = 2 }: TileNoteProps) => (
  <View style={styles.note}>
    <Ionicons name={icon} size={20} color={color} />
    <Text numberOfLines={lines} style={[styles.text, { color }]}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  note: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 6,
    pointerEvents: 'none',
  },
  text: { fontSize: 11, lineHeight: 14, textAlign: 'center' },
});
