import { StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';

/**
 * The touch area grows outwards only: a tap on the middle of the small tile opens the file or uploads it
 * again.
 */
const HIT_SLOP = { top: 7, right: 7 };

export function RemoveFileButton({ name, onPress }: { name: string; onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Touchable
      accessibilityLabel={t('chat.removeA11y', { name: shownFileName(name) })}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={styles.button}
    >
      <View style={styles.circle}>
        <Ionicons name="close" size={12} color="#fff" />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { position: 'absolute', top: 1, right: 1, padding: 3 },
  circle: {
    width: 18,
    height: 18,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
});
