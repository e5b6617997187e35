import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Text, type TextProps } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { asAgreed } from './AgreedText';
import { cardStyles } from './cards/cardStyles';

type AssistantWordsProps = Omit<TextProps, 'children'> & { children: string };

/** What the assistant says among words of ours. A page may have misled it: nobody shall take it for the app. */
export function AssistantWords({ children, style, ...props }: AssistantWordsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <View style={[styles.words, { borderLeftColor: colors.borderHi }]}>
      <Text style={look.caption}>{t('chat.aiWrites')}</Text>
      {/* Android scrolls what is cut off when it can be selected. */}
      <Text selectable={props.numberOfLines === undefined} {...props} style={[look.line, style]}>
        {asAgreed(children)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({ words: { paddingLeft: space.sm, borderLeftWidth: 2 } });
