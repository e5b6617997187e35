import { cutEmptyLines, showHidden } from '@/lib/hiddenCharacters';
import { byLookAlikes } from '@/lib/lookAlikeLetters';
import { Text, type TextProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { undisguised } from './links/disguisedSites';
import { withMarks } from './withMarks';

export const asAgreed = (text: string): string => undisguised(cutEmptyLines(showHidden(text)), 'words');

export const asAgreedCode = (text: string, as?: 'words' | 'code'): string =>
  undisguised(cutEmptyLines(showHidden(text)), as);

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
