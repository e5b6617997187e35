import { begunFromLeft, fromLeft } from '@/lib/lineOrder';
import { byLookAlikes } from '@/lib/lookAlikeLetters';
import { withoutGaps } from '@/lib/textGaps';
import { allInSight, named, showUnseenSigns } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { undisguised } from './links/disguisedSites';
import { withMarks } from './withMarks';

export const asAgreed = (text: string): string => begunFromLeft(undisguised(allInSight(text), 'words'));

/** Of a line for some programs, and not for others: what runs would seem to stand in a line that is taken out. */
const DOUBTFUL_ENDS = /\r(?!\n)|[\u0085\u2028\u2029]/g;

/**
 * Each sign counts in code. A word written from the right would turn its whole line, and what runs would seem to
 * stand in a comment.
 */
export const asAgreedCode = (text: string, as?: 'words' | 'code'): string =>
  undisguised(withoutGaps(showUnseenSigns(text.replace(DOUBTFUL_ENDS, named))), as)
    .split('\n')
    .map(fromLeft)
    .join('\n');

export type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & { children: string };

/** The same, with a ground of their own for letters that pass for others. */
export function useAgreedWords(text: string) {
  const { colors } = useTheme();
  return withMarks(asAgreed(text), colors, byLookAlikes);
}

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {useAgreedWords(children)}
  </Text>
);
