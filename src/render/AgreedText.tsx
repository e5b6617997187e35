import { fromLeft } from '@/lib/lineOrder';
import { withoutGaps } from '@/lib/textGaps';
import { allInSight, showUnseenSigns } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import { undisguised } from './links/disguisedSites';

export const asAgreed = (text: string): string => undisguised(allInSight(text));

/**
 * Each sign counts in what runs. A word written from the right would turn its whole line, and what runs would
 * seem to stand in a comment.
 */
export const asAgreedCommand = (text: string): string =>
  undisguised(withoutGaps(showUnseenSigns(text)))
    .split('\n')
    .map(fromLeft)
    .join('\n');

/** On a narrow screen, the next line to run would else seem to be the rest of a comment that was broken there. */
function withLineNumbers(text: string): string {
  const lines = text.split('\n');
  if (lines.length === 1) return text;
  const { length } = String(lines.length);
  return lines.map((line, place) => `${String(place + 1).padStart(length)}  ${line}`).join('\n');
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
