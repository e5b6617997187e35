import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import type { NumberedLinesProps } from './NumberedLines';

/** Lines with their numbers before them. Only browsers copy them without. */
export function NumbersInText({ lines, draw, ...props }: NumberedLinesProps) {
  const { length } = String(lines.length);
  return (
    <Text selectable {...props}>
      {lines.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
        <Fragment key={place}>
          <Text style={styles.number}>{`${String(place + 1).padStart(length)}  `}</Text>
          {draw(place + 1 < lines.length ? `${line}\n` : line)}
        </Fragment>
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({ number: { userSelect: 'none' } });
