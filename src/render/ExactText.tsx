import { StyleSheet } from 'react-native';
import { cutEmptyLines, showHidden } from '@/lib/hiddenCharacters';
import { Text, type TextProps } from '@/ui/text/Text';
import { CODE_FONT } from './markdown/codeFont';

/** Names hidden characters, and cuts runs of empty lines that would push the rest out of sight. */
export const exactText = (text: string): string => cutEmptyLines(showHidden(text));

type ExactTextProps = Omit<TextProps, 'children' | 'numberOfLines'> & { children: string; code?: boolean };

/** All of what people agree to, though a stranger may have worded it. */
export const ExactText = ({ children, code = false, style, ...props }: ExactTextProps) => (
  <Text selectable {...props} style={[code && styles.code, style]}>
    {exactText(children)}
  </Text>
);

const styles = StyleSheet.create({ code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 } });
