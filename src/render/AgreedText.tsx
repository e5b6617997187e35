import { allInSight, FROM_RIGHT } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import { undisguised } from './links/linkPlace';

export const asAgreed = (text: string): string => undisguised(allInSight(text));

const FROM_LEFT = '\u200e';

/** A word written from the right would turn its whole line, and what runs would seem to stand in a comment. */
export const asAgreedCommand = (text: string): string =>
  asAgreed(text)
    .split('\n')
    .map((line) => (FROM_RIGHT.test(line) ? FROM_LEFT + line : line))
    .join('\n');

type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & {
  children: string;
  isCommand?: boolean;
};

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, isCommand = false, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {isCommand ? asAgreedCommand(children) : asAgreed(children)}
  </Text>
);
