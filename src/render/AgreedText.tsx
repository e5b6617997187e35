import { Fragment, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { showFalseSigns } from '@/lib/falseSigns';
import { fromLeft } from '@/lib/lineOrder';
import { withoutGaps } from '@/lib/textGaps';
import { allInSight, showUnseenSigns } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { undisguised } from './links/disguisedSites';

/** A name may hold blanks, and has a line to itself. In a command, blanks end it. */
type Code = 'names' | 'command';

/**
 * Files, folders and sites, and other words that may seem to go on behind their signs. A quoted name may hold blanks,
 * but nothing that runs: which quotes belong together, only a shell knows.
 */
const PATHS = /((?<!\S)(?:"[^"'`;&|<>()]*"|'[^"'`;&|<>()]*'|[.*~_]|\S*?(?:\/|\\\w|[^\s#]#))\S*)/;

export const asAgreed = (text: string): string => undisguised(allInSight(text));

/**
 * Each sign counts in code. A word written from the right would turn its whole line, and what runs would seem to
 * stand in a comment.
 */
export const asAgreedCode = (text: string): string =>
  undisguised(withoutGaps(showUnseenSigns(text)))
    .split('\n')
    .map(fromLeft)
    .join('\n');

export const asAgreedCommand = (text: string): string => asAgreedCode(showFalseSigns(text));

/**
 * Where a row ends, nobody sees whether a blank stands there: "taxes/" and "*.tmp" would read as one path, and a "#"
 * within a name as a comment. What belongs together has one colour, and its neighbour another.
 */
function withPaths(line: string, { selectedSub, warning }: ThemeColors): ReactNode[] {
  let before = '';
  return line.split(PATHS).map((part, place) => {
    if (place % 2 === 0) {
      if (part.trim()) before = '';
      return part;
    }
    before = before === selectedSub ? warning : selectedSub;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: parts of a text that doesn't change
      <Text key={place} style={{ color: before }}>
        {part}
      </Text>
    );
  });
}

/** On a narrow screen, the next line to run would else seem to be the rest of a comment that was broken there. */
function CodeLines({ text, code }: { text: string; code: Code }) {
  const { colors } = useTheme();
  const lines = text.split('\n');
  const { length } = String(lines.length);
  return lines.map((line, place) => {
    const whole = place + 1 < lines.length ? `${line}\n` : line;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
      <Fragment key={place}>
        {lines.length > 1 && <Text style={styles.number}>{`${String(place + 1).padStart(length)}  `}</Text>}
        {code === 'command' ? withPaths(whole, colors) : whole}
      </Fragment>
    );
  });
}

type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & { children: string; code?: Code };

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, code, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {code ? <CodeLines text={asAgreedCommand(children)} code={code} /> : asAgreed(children)}
  </Text>
);

// Who copies a command wants to run it.
const styles = StyleSheet.create({ number: { userSelect: 'none' } });
