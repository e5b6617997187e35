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

/** Of files, folders and sites, and whatever else goes on behind its signs. */
const PATHS = /((?<!\S)(?:[.*~_]|\S*?(?:\/|\\\w|[^\s#]#))\S*)/;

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
function CommandLines({ command }: { command: string }) {
  const { colors } = useTheme();
  const lines = command.split('\n');
  const { length } = String(lines.length);
  return lines.map((line, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
    <Fragment key={place}>
      {lines.length > 1 && <Text style={styles.number}>{`${String(place + 1).padStart(length)}  `}</Text>}
      {withPaths(place + 1 < lines.length ? `${line}\n` : line, colors)}
    </Fragment>
  ));
}

type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & {
  children: string;
  isCommand?: boolean;
};

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, isCommand = false, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {isCommand ? <CommandLines command={asAgreedCommand(children)} /> : asAgreed(children)}
  </Text>
);

// Who copies a command wants to run it.
const styles = StyleSheet.create({ number: { userSelect: 'none' } });
