import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Text, type TextProps } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from './cards/cardStyles';
import { exactText } from './ExactText';
import { plainWords } from './plain-text/plainWords';

/**
 * Marks text as the assistant's inside the app's own dialogs: a web page may have misled the assistant, so
 * such text mustn't look like the app's own.
 */
export function AssistantWordsFrame({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.words, { borderLeftColor: colors.borderHi }]}>
      <Text style={cardStyles(colors).caption}>{t('chat.aiWrites')}</Text>
      {children}
    </View>
  );
}

type AssistantWordsProps = Omit<TextProps, 'children'> & { children: string };

export function AssistantWords({ children, style, ...props }: AssistantWordsProps) {
  const look = cardStyles(useTheme().colors);
  return (
    <AssistantWordsFrame>
      {/* Not selectable when truncated: Android would let the text scroll within its visible lines. */}
      <Text selectable={props.numberOfLines === undefined} {...props} style={[look.line, style]}>
        {exactText(plainWords(children))}
      </Text>
    </AssistantWordsFrame>
  );
}

const styles = StyleSheet.create({ words: { paddingLeft: space.sm, borderLeftWidth: 2 } });
