import { StyleSheet, View } from 'react-native';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type OwnPictureProps = {
  /** A stored picture, or a data address of one just chosen. */
  picture?: string | null;
  /** Its first letter stands in for a picture. */
  name: string;
  size: number;
  /** Behind the letter: it has to stand out from the page. */
  background: string;
  label?: string;
};

/** The user's own picture, on the pages where they look after it. */
export function OwnPicture({ picture, name, size, background, label }: OwnPictureProps) {
  const { colors } = useTheme();
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const initial = (
    <View style={[styles.initial, circle, { backgroundColor: background }]}>
      <Text allowFontScaling={false} style={{ fontSize: size * 0.4, color: colors.textDim }}>
        {[...name.trim()][0]?.toLocaleUpperCase()}
      </Text>
    </View>
  );
  return picture ? (
    <RetryingImage uri={picture} containerStyle={circle} fallback={initial} accessibilityLabel={label} />
  ) : (
    initial
  );
}

const styles = StyleSheet.create({ initial: { alignItems: 'center', justifyContent: 'center' } });
