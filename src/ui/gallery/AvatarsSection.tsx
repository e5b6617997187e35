import { StyleSheet, View } from 'react-native';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Sample } from './Sample';

const PICTURE =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2 1"%3E%3Crect width="1" height="1" fill="teal"/%3E%3Crect x="1" width="1" height="1" fill="orange"/%3E%3C/svg%3E';

export function AvatarsSection() {
  const { colors, font } = useTheme();
  const waiting = (
    <View style={[styles.waiting, { backgroundColor: colors.surfaceHi }]}>
      <Text style={font.caption}>…</Text>
    </View>
  );
  return (
    <>
      <Sample title="PersonAvatar" row>
        {[18, 24, 32, 40, 48, 72].map((size) => (
          <PersonAvatar key={size} name="anna" size={size} />
        ))}
        <PersonAvatar name="  纳沃" size={48} />
        <PersonAvatar name="" size={48} />
        <PersonAvatar name="Ben" avatar={PICTURE} size={48} />
      </Sample>
      <Sample title="RetryingImage: shown, and one that can't be loaded" row>
        <RetryingImage uri={PICTURE} containerStyle={styles.frame} fallback={waiting} />
        <RetryingImage uri="data:image/png,nothing" containerStyle={styles.frame} fallback={waiting} />
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({
  frame: { width: 160, height: 90, borderRadius: radius.md },
  waiting: { width: '100%', height: '100%', alignItems: 'center', justifyContent: 'center' },
});
