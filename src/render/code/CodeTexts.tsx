import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { seemsToEnd } from './cutAtRests';
import { HighlightedLine } from './HighlightedLine';
import { type CodeLine, growingHighlighter, sameLine } from './highlightCode';
import { darkCode, type HighlightColours, lightCode } from './highlightColours';
import { CODE_PADDING, type CodeSight, MoreBeside, type RowPlace } from './MoreSign';
import { textsOfCode, withoutLastFeed } from './textsOfCode';

type CodeTextsProps = {
  code: string;
  lang?: string;
  isLight: boolean;
  /** So many of the texts show colours: those further down were not in sight yet. */
  coloured: number;
  sight: CodeSight;
};

/**
 * Phones lay a text out anew as a whole when a letter of it changes, and every colour in it is a view of its own: so
 * code is several texts.
 */
export function CodeTexts({ code, lang, isLight, coloured, sight }: CodeTextsProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  const texts = textsOfCode(highlight(code));
  return (
    <View style={styles.code}>
      {texts.map((lines, place) => (
        <CodeText
          key={String(place)}
          lines={lines}
          colours={isLight ? lightCode : darkCode}
          hasColours={place < coloured}
          sight={sight}
        />
      ))}
    </View>
  );
}

type CodeTextProps = {
  lines: readonly CodeLine[];
  colours: HighlightColours;
  hasColours: boolean;
  sight: CodeSight;
};

const isSameText = (one: CodeTextProps, other: CodeTextProps) =>
  one.colours === other.colours &&
  one.hasColours === other.hasColours &&
  one.sight === other.sight &&
  one.lines.length === other.lines.length &&
  one.lines.every((line, place) => line === other.lines[place] || sameLine(line, other.lines[place] ?? []));

const CodeText = memo(({ lines, colours, hasColours, sight }: CodeTextProps) => {
  const [rows, setRows] = useState<readonly RowPlace[]>([]);
  const shown = withoutLastFeed(lines);
  const letters = shown.flatMap((line) => line.map(({ text }) => text)).join('');
  const hasGaps = letters.split('\n').some(seemsToEnd);
  return (
    <View>
      <Text
        selectable
        style={[styles.text, { color: colours.plain }]}
        {...(hasGaps && {
          onTextLayout: ({ nativeEvent }) =>
            setRows(nativeEvent.lines.filter(({ text }) => seemsToEnd(text))),
        })}
      >
        {hasColours && letters
          ? shown.map((line, place) => <HighlightedLine key={String(place)} line={line} colours={colours} />)
          : letters || ' '}
      </Text>
      {hasGaps && rows.map((row) => <MoreBeside key={row.y} row={row} sight={sight} />)}
    </View>
  );
}, isSameText);

const styles = StyleSheet.create({
  code: { padding: CODE_PADDING },
  text: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18 },
});
