import { StyleSheet } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Code inside small renders, as steps and imported messages have them. */
export function PlainCode({ code, fg }: { code: string; fg?: string }) {
  const { colors } = useTheme();
  return (
    <Text selectable style={[styles.code, { color: fg ?? colors.textDim }]}>
      {code.replace(/\n$/, '')}
    </Text>
  );
}

const styles = StyleSheet.create({
  code: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 17, marginVertical: 4 },
});
