import { Text, type TextProps } from '@/ui/text/Text';

/** Unlike `PageHeading`, doesn't take the focus: a modal has its own first focus. */
export const SheetHeading = (props: TextProps) => <Text accessibilityRole="header" {...props} />;
