import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { HighlightedLines } from './HighlightedLines';
import { darkCode, lightCode } from './highlightColors';

export type HighlightedCodeProps = {
  code: string;
  lang?: string;
  isLight: boolean;
  style?: StyleProp<TextStyle>;
};

export function HighlightedCode({ code, lang, isLight, style }: HighlightedCodeProps) {
  const colors = isLight ? lightCode : darkCode;
  return (
    <Text selectable style={[styles.code, { color: colors.plain }, style]}>
      <HighlightedLines code={code} lang={lang} colors={colors} />
    </Text>
  );
}

const styles = StyleSheet.create({
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18, padding: 10 },
});
