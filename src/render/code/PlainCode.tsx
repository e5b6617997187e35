import { StyleSheet, View } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function PlainCode({ code, fg }: { code: string; fg?: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.lines}>
      <Text selectable style={[styles.code, { color: fg ?? colors.textDim }]}>
        {code.replace(/\n$/, '')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  // The view keeps the code on lines of its own: in browsers, neighbouring texts share a line.
  lines: { marginVertical: 4 },
  code: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 17 },
});
