import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text, type TextProps } from '@/ui/text/Text';
import { CODE_FONT } from './markdown/codeFont';
import { NumbersInText } from './NumbersInText';

export type NumberedLinesProps = Omit<TextProps, 'children'> & {
  lines: readonly string[];
  draw: (line: string) => ReactNode;
};

/** A line beside its number is three views: thousands of lines would hold up a phone. */
const MOST_BESIDE = 300;

export const NumberedLines = (props: NumberedLinesProps) =>
  props.lines.length > MOST_BESIDE ? <NumbersInText {...props} /> : <NumbersBeside {...props} />;

/**
 * Lines that are copied without their numbers. Phones copy all that stands in a text: so the numbers stand beside it,
 * each before a copy of its line that nobody sees, which takes as many rows.
 */
function NumbersBeside({ lines, draw, style, ...props }: NumberedLinesProps) {
  const { length } = String(lines.length);
  const numberOf = (place: number) => `${String(place + 1).padStart(length)}  `;
  const number = [style, styles.text, styles.number];
  const line = [style, styles.text, styles.line];
  return (
    <View>
      <View
        style={StyleSheet.absoluteFill}
        pointerEvents="none"
        importantForAccessibility="no-hide-descendants"
      >
        {lines.map((text, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
          <View key={place} style={styles.row}>
            <Text style={number}>{numberOf(place)}</Text>
            <Text style={[line, styles.unseen]}>{text || ' '}</Text>
          </View>
        ))}
      </View>
      <View style={styles.row}>
        <Text importantForAccessibility="no" style={[number, styles.unseen]}>
          {numberOf(0)}
        </Text>
        <Text
          selectable
          {...props}
          accessibilityLabel={lines.map((text, place) => numberOf(place) + text).join('\n')}
          style={line}
        >
          {lines.map((text, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
            <Fragment key={place}>
              {place > 0 && '\n'}
              {draw(text)}
            </Fragment>
          ))}
        </Text>
      </View>
    </View>
  );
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
