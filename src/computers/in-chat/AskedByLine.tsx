import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type AskedByLineProps = { name: string | undefined; style?: StyleProp<TextStyle> };

/** In a chat with several people: whose message made the assistant ask. */
export function AskedByLine({ name, style }: AskedByLineProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  if (!name) return null;
  return (
    <Text style={[font.label, styles.asker, { color: colors.text }, style]}>
      {t('chat.localConfirmAskedBy', { name })}
    </Text>
  );
}

const styles = StyleSheet.create({ asker: { fontWeight: '600' } });
