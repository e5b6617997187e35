import { allInSight } from '@/lib/unseenSigns';
import { Text, type TextProps } from '@/ui/text/Text';
import { undisguised } from './links/linkPlace';

export const asAgreed = (text: string): string => undisguised(allInSight(text));

type AgreedTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & { children: string };

/** What people agree to, though a stranger may have worded it. */
export const AgreedText = ({ children, ...props }: AgreedTextProps) => (
  <Text selectable {...props}>
    {asAgreed(children)}
  </Text>
);
