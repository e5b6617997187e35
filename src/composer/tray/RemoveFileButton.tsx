import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';

export function RemoveFileButton({ name, onPress }: { name: string; onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Touchable
      accessibilityLabel={t('chat.removeA11y', { name })}
      hitSlop={10}
      onPress={onPress}
      style={styles.button}
    >
      <Ionicons name="close" size={12} color="#fff" />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    top: 4,
    right: 4,
    width: 18,
    height: 18,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
});
