import { Text, type TextProps } from '@/ui/text/Text';

export const SheetHeading = (props: TextProps) => <Text accessibilityRole="header" {...props} />;
