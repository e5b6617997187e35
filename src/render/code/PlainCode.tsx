import { StyleSheet, View } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Code inside small renders, as steps and imported messages have them. */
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
  // In browsers a text by itself goes on in the line of the one before.
  lines: { marginVertical: 4 },
  code: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 17 },
});
