import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/state/ChatContext';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { space } from '@/ui/theme/scales';

const SHOW_AFTER_MS = 200;

export function LoadingOlder() {
  const isLoading = useChat().loadingOlder.use();
  if (!isLoading) return null;
  return (
    <View style={styles.top} pointerEvents="none">
      <LateSpinner after={SHOW_AFTER_MS} />
    </View>
  );
}

const styles = StyleSheet.create({
  top: { position: 'absolute', top: space.sm, left: 0, right: 0, alignItems: 'center' },
});
