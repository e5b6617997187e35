import { Fragment, type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text, type TextProps } from '@/ui/text/Text';
import { CODE_FONT } from './markdown/codeFont';

export type NumberedLinesProps = Omit<TextProps, 'children'> & {
  lines: readonly string[];
  draw: (line: string, place: number) => ReactNode;
};

/** A line beside its number is three views: thousands of lines would hold up a phone. */
const MOST_BESIDE = 300;

/**
 * Lines that are copied without their numbers. Phones copy all that stands in a text: so the numbers stand beside it,
 * where no line can seem to hold another.
 */
export function NumberedLines({ lines, draw, style, ...props }: NumberedLinesProps) {
  const { length } = String(lines.length);
  const numberOf = (place: number) => `${String(place + 1).padStart(length)}  `;
  const number = [style, styles.text, styles.number];
  const line = [style, styles.text, styles.line];
  const isLong = lines.length > MOST_BESIDE;
  const [rows, setRows] = useState<readonly { text: string }[]>([]);
  const drawn = useMemo(
    () =>
      lines.map((text, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
        <Fragment key={place}>
          {draw(text, place)}
          {place + 1 < lines.length && '\n'}
        </Fragment>
      )),
    [lines, draw],
  );
  return (
    <View>
      {!isLong && (
        <View
          style={StyleSheet.absoluteFill}
          pointerEvents="none"
          importantForAccessibility="no-hide-descendants"
        >
          {lines.map((text, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
            <View key={place} style={styles.row}>
              <Text style={number}>{numberOf(place)}</Text>
              {/* Nobody sees it: it takes as many rows as the line. */}
              <Text style={[line, styles.unseen]}>{text || ' '}</Text>
            </View>
          ))}
        </View>
      )}
      <View style={styles.row}>
        <Text importantForAccessibility="no" style={[number, !isLong && styles.unseen]}>
          {isLong ? numbersBeside(rows, numberOf) : numberOf(0)}
        </Text>
        <Text
          selectable
          {...props}
          {...(isLong && { onTextLayout: ({ nativeEvent }) => setRows(nativeEvent.lines) })}
          accessibilityLabel={lines.map((text, place) => numberOf(place) + text).join('\n')}
          style={line}
        >
          {drawn}
        </Text>
      </View>
    </View>
  );
}

/** For each row of a text the number of the line that begins there, once the phone has told its rows. */
function numbersBeside(rows: readonly { text: string }[], numberOf: (place: number) => string): string {
  let place = 0;
  const numbers = rows.map((_, row) => {
    const begins = row === 0 || rows[row - 1]?.text.endsWith('\n');
    return begins ? numberOf(place++) : '';
  });
  return numbers.join('\n') || numberOf(0);
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  // Above a text for itself there is more room than above a line within one.
  text: { includeFontPadding: false },
  // Its digits and blanks are of one width.
  number: { fontFamily: CODE_FONT },
  line: { flex: 1 },
  unseen: { opacity: 0 },
});
