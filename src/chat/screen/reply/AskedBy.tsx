import { StyleSheet } from 'react-native';
import { useAskedBy } from '@/chat/replies/useAskedBy';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Says above what a reply needs of the user when a friend wants it: their question may stand far above. */
export function AskedBy() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const name = useAskedBy();
  return (
    name && (
      <Text style={[font.label, styles.asker, { color: colors.text }]}>
        {t('chat.localConfirmAskedBy', { name })}
      </Text>
    )
  );
}

const styles = StyleSheet.create({ asker: { marginBottom: space.sm, fontWeight: '600' } });
