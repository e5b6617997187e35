import { Fragment, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { showFalseSigns } from '@/lib/falseSigns';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type AgreedTextProps, asAgreedCode } from './AgreedText';

export const asAgreedCommand = (text: string): string => asAgreedCode(showFalseSigns(text));

/**
 * Files, folders and sites, and other words that may seem to go on behind their signs. A quoted name may hold blanks,
 * but nothing that runs: which quotes belong together, only a shell knows.
 */
const PATHS = /((?<!\S)(?:"[^"'`;&|<>()]*"|'[^"'`;&|<>()]*'|[.*~_]|\S*?(?:\/|\\\w|[^\s#]#))\S*)/;

/** Each path has one colour, and one right behind it another. */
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

type AgreedCommandProps = AgreedTextProps & {
  /** Only what it is about, a name in each line: blanks don't end it. */
  isNames?: boolean;
};

/**
 * A command that people agree to, as a shell reads it. On a phone its lines are broken into rows, and nobody sees what
 * stands where a row ends. Numbers tell the next line from the rest of a comment, and colours tell "taxes/" and "*.tmp"
 * from one path, and a "#" within a name from a comment.
 */
export function AgreedCommand({ children, isNames = false, ...props }: AgreedCommandProps) {
  const { colors } = useTheme();
  const lines = asAgreedCommand(children).split('\n');
  const { length } = String(lines.length);
  return (
    <Text selectable {...props}>
      {lines.map((line, place) => {
        const whole = place + 1 < lines.length ? `${line}\n` : line;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
          <Fragment key={place}>
            {lines.length > 1 && (
              <Text style={styles.number}>{`${String(place + 1).padStart(length)}  `}</Text>
            )}
            {isNames ? whole : withPaths(whole, colors)}
          </Fragment>
        );
      })}
    </Text>
  );
}

// Who copies a command wants to run it.
const styles = StyleSheet.create({ number: { userSelect: 'none' } });
