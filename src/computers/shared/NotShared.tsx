import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function NotShared() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.notice}>
      <Text accessibilityRole="alert" style={[styles.words, { color: colors.textDim }]}>
        {t('chatMembers.notShared')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  words: { fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
