import { useMemo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { CODE_FONT } from './codeFont';
import { HighlightedLine } from './HighlightedLine';
import { growingHighlighter } from './highlightCode';
import { darkCode, lightCode } from './highlightColours';

export type HighlightedCodeProps = {
  code: string;
  lang?: string;
  isLight: boolean;
  style?: StyleProp<TextStyle>;
};

/** Code that can be selected, in colours. While it grows, only its last lines are drawn anew. */
export function HighlightedCode({ code, lang, isLight, style }: HighlightedCodeProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  const colours = isLight ? lightCode : darkCode;
  return (
    <Text selectable style={[styles.code, { color: colours.plain }, style]}>
      {highlight(code).map((line, number) => (
        <HighlightedLine key={String(number)} line={line} colours={colours} />
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({
  code: {
    fontFamily: CODE_FONT,
    fontSize: 13,
    lineHeight: 18,
    padding: 10,
  },
});
