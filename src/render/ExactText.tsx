import { StyleSheet } from 'react-native';
import { cutEmptyLines, showHidden } from '@/lib/hiddenCharacters';
import { Text, type TextProps } from '@/ui/text/Text';
import { CODE_FONT } from './markdown/codeFont';

export const exactText = (text: string): string => cutEmptyLines(showHidden(text));

type ExactTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & { children: string; code?: boolean };

/** Shows a text that the user is asked to approve, so that nothing in it can hide. */
export const ExactText = ({ children, code = false, style, ...props }: ExactTextProps) => (
  <Text selectable {...props} style={[code && styles.code, style]}>
    {exactText(children)}
  </Text>
);

const styles = StyleSheet.create({ code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 } });
