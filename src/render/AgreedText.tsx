import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { showFalseSigns } from '@/lib/falseSigns';
import { fromLeft } from '@/lib/lineOrder';
import { withoutGaps } from '@/lib/textGaps';
import { allInSight, showUnseenSigns } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import { undisguised } from './links/disguisedSites';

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

/** On a narrow screen, the next line to run would else seem to be the rest of a comment that was broken there. */
function withLineNumbers(text: string): ReactNode {
  const lines = text.split('\n');
  if (lines.length === 1) return text;
  const { length } = String(lines.length);
  return lines.flatMap((line, place) => [
    // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
    <Text key={place} style={styles.number}>{`${String(place + 1).padStart(length)}  `}</Text>,
    place + 1 < lines.length ? `${line}\n` : line,
  ]);
}

type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & {
  children: string;
  isCommand?: boolean;
};

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, isCommand = false, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {isCommand ? withLineNumbers(asAgreedCommand(children)) : asAgreed(children)}
  </Text>
);

// Who copies a command wants to run it.
const styles = StyleSheet.create({ number: { userSelect: 'none' } });
