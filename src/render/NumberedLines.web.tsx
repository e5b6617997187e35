import { Fragment } from 'react';
import { Text } from '@/ui/text/Text';
import { CODE_FONT } from './markdown/codeFont';
import type { NumberedLinesProps } from './NumberedLines';

/** Browsers copy them without their numbers, which have a column of their own: no line can seem to hold another. */
export function NumberedLines({ lines, draw, style, ...props }: NumberedLinesProps) {
  const { length } = String(lines.length);
  const letters = length + 2;
  // No face for code is wider.
  const column: object = { paddingLeft: `${letters * 0.62}em` };
  const number: object = { marginLeft: `-${letters}ch`, fontFamily: CODE_FONT, userSelect: 'none' };
  return (
    <Text selectable {...props} style={[style, column]}>
      {lines.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
        <Fragment key={place}>
          {/* No row ends between a number and its line. */}
          <Text style={number}>{`${String(place + 1).padStart(length)}  `.replaceAll(' ', '\u00a0')}</Text>
          {draw(line, place)}
          {place + 1 < lines.length && '\n'}
        </Fragment>
      ))}
    </Text>
  );
}
