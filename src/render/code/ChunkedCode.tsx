import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { codeChunks, withoutLastLineFeed } from './codeChunks';
import { HighlightedLine } from './HighlightedLine';
import { type CodeLine, growingHighlighter, isSameLine } from './highlightCode';
import { darkCode, type HighlightColors, lightCode } from './highlightColors';

type ChunkedCodeProps = {
  code: string;
  lang?: string;
  isLight: boolean;
  highlightedChunks: number;
};

/**
 * Splits long code into several `Text` elements: phones lay out a whole `Text` again when one letter changes,
 * and create a view for each colour in it.
 */
export function ChunkedCode({ code, lang, isLight, highlightedChunks }: ChunkedCodeProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  const chunks = codeChunks(highlight(code));
  return (
    <View style={styles.code}>
      {chunks.map((lines, index) => (
        <CodeChunk
          key={String(index)}
          lines={lines}
          colors={isLight ? lightCode : darkCode}
          hasColors={index < highlightedChunks}
        />
      ))}
    </View>
  );
}

type CodeChunkProps = {
  lines: readonly CodeLine[];
  colors: HighlightColors;
  hasColors: boolean;
};

const isSameChunk = (one: CodeChunkProps, other: CodeChunkProps) =>
  one.colors === other.colors &&
  one.hasColors === other.hasColors &&
  one.lines.length === other.lines.length &&
  one.lines.every((line, index) => line === other.lines[index] || isSameLine(line, other.lines[index] ?? []));

const CodeChunk = memo(({ lines, colors, hasColors }: CodeChunkProps) => {
  const shown = withoutLastLineFeed(lines);
  const letters = shown.flatMap((line) => line.map(({ text }) => text)).join('');
  return (
    <Text selectable style={[styles.text, { color: colors.plain }]}>
      {hasColors && letters
        ? shown.map((line, index) => <HighlightedLine key={String(index)} line={line} colors={colors} />)
        : letters || ' '}
    </Text>
  );
}, isSameChunk);

const styles = StyleSheet.create({
  code: { padding: 10 },
  text: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18 },
});
