import { memo, useCallback, useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { HighlightedCode } from '@/render/code/HighlightedCode';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { renderTextScroll } from '@/ui/text/TextScroll';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileMarkdown } from './FileMarkdown';
import { type CodeRow, textLayout } from './textLayout';

type TextReaderProps = {
  text: string;
  markdown: boolean;
  name: string;
};

const WINDOW_SIZE = 9;
const MAX_ROWS_PER_BATCH = 60;
const MAX_CHARACTERS_PER_BATCH = 6000;
const keyOfIndex = (_: unknown, index: number) => String(index);

export function TextReader({ text, markdown, name }: TextReaderProps) {
  const layout = useMemo(() => textLayout(text, name, markdown), [text, name, markdown]);
  switch (layout.type) {
    case 'markdown':
      return <FileMarkdown text={layout.text} />;
    case 'code':
      return <CodeLines {...layout} />;
    case 'plain':
      return <PlainText chunks={layout.chunks} />;
  }
}

function PlainText({ chunks }: { chunks: readonly string[] }) {
  const { colors } = useTheme();
  const renderChunk = useCallback(
    ({ item }: { item: string }) => (
      <Text selectable style={[styles.plain, { color: colors.text }]}>
        {item}
      </Text>
    ),
    [colors],
  );
  return (
    <FlatList
      tabIndex={0}
      renderScrollComponent={renderTextScroll}
      data={chunks}
      keyExtractor={keyOfIndex}
      renderItem={renderChunk}
      initialNumToRender={4}
      maxToRenderPerBatch={4}
      windowSize={WINDOW_SIZE}
      style={styles.list}
      contentContainerStyle={styles.plainContent}
    />
  );
}

function CodeLines({
  rows,
  lineCount,
  language,
}: {
  rows: readonly CodeRow[];
  lineCount: number;
  language: string;
}) {
  const { colors, scheme, fontScale } = useTheme();
  const numberWidth = (String(lineCount).length * 8 + 22) * fontScale;
  const renderRow = useCallback(
    ({ item }: { item: CodeRow }) => (
      <Line
        row={item}
        language={language}
        isLight={scheme === 'light'}
        numberWidth={numberWidth}
        numberColor={colors.textDim}
      />
    ),
    [language, scheme, numberWidth, colors],
  );
  const rowsPerBatch = useMemo(() => {
    const average = rows.reduce((sum, { text }) => sum + text.length, 0) / rows.length;
    return Math.ceil(Math.min(MAX_ROWS_PER_BATCH, MAX_CHARACTERS_PER_BATCH / average));
  }, [rows]);
  return (
    <FlatList
      tabIndex={0}
      renderScrollComponent={renderTextScroll}
      data={rows}
      keyExtractor={keyOfIndex}
      renderItem={renderRow}
      initialNumToRender={rowsPerBatch}
      maxToRenderPerBatch={rowsPerBatch}
      windowSize={WINDOW_SIZE}
      style={styles.list}
      contentContainerStyle={styles.codeContent}
    />
  );
}

type LineProps = {
  row: CodeRow;
  language: string;
  isLight: boolean;
  numberWidth: number;
  numberColor: string;
};

/** Hidden characters are removed, because people may copy the code and run it. */
const Line = memo(({ row, language, isLight, numberWidth, numberColor }: LineProps) => (
  <View style={styles.line}>
    <Text accessible={false} style={[styles.number, { width: numberWidth, color: numberColor }]}>
      {row.line}
    </Text>
    <HighlightedCode
      code={withoutHidden(row.text) || ' '}
      lang={language}
      isLight={isLight}
      style={styles.code}
    />
  </View>
));

const styles = StyleSheet.create({
  list: { flex: 1, alignSelf: 'stretch' },
  plainContent: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 32 },
  plain: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
  codeContent: { paddingTop: 8, paddingBottom: 32 },
  line: { flexDirection: 'row', paddingRight: 16 },
  number: {
    fontFamily: CODE_FONT,
    fontSize: 13,
    lineHeight: 18,
    paddingRight: 12,
    textAlign: 'right',
    flexShrink: 0,
    userSelect: 'none',
  },
  code: { flex: 1, minWidth: 0, padding: 0 },
});
