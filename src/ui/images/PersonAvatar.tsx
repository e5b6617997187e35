import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RetryingImage } from './RetryingImage';

type PersonAvatarProps = { name?: string | null; avatar?: string | null; size: number };

const initialOf = (name = '') => [...name.trim()][0]?.toLocaleUpperCase() ?? '?';

export function PersonAvatar({ name, avatar, size }: PersonAvatarProps) {
  const { colors } = useTheme();
  const [loadedAvatar, setLoadedAvatar] = useState<string | null>(null);
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const border = { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.borderHi };
  const initial = (
    <View aria-hidden style={[styles.initial, circle, { backgroundColor: colors.surfaceHi }]}>
      <Text
        allowFontScaling={false}
        style={{ color: colors.menuSecondary, fontWeight: '500', fontSize: Math.max(11, size * 0.4) }}
      >
        {/* The initial would show through transparent pictures. */}
        {avatar && loadedAvatar === avatar ? '' : initialOf(name ?? '')}
      </Text>
    </View>
  );
  if (!avatar) return initial;
  return (
    <RetryingImage
      uri={avatar}
      containerStyle={[circle, border]}
      fallback={initial}
      onLoadSize={() => setLoadedAvatar(avatar)}
    />
  );
}

const styles = StyleSheet.create({ initial: { alignItems: 'center', justifyContent: 'center' } });
