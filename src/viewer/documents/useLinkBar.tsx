import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { openAddress } from '@/platform/network/openAddress';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Links in a document don't open at once. A tapped link appears in a bar below the document, which opens the
 * browser.
 */
export function useLinkBar() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [link, setLink] = useState<URL | null>(null);
  const close = () => setLink(null);
  return {
    showLink(address: string) {
      const target = parseUrl(address);
      if (target?.protocol === 'https:') setLink(target);
    },
    bar: link && (
      <View style={[styles.bar, { backgroundColor: colors.surface, borderTopColor: colors.border }]}>
        <Touchable
          accessibilityRole="link"
          onPress={() => {
            close();
            openAddress(link.href).catch(() => {});
          }}
          style={styles.link}
        >
          <Text style={[styles.text, { color: colors.text }]}>
            {t('files.openLink', { host: link.hostname })}
          </Text>
        </Touchable>
        <Touchable onPress={close} accessibilityLabel={t('common.close')} style={styles.close}>
          <Ionicons name="close" size={20} color={colors.textDim} />
        </Touchable>
      </View>
    ),
  };
}

const styles = StyleSheet.create({
  bar: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  link: { flex: 1, minHeight: 44, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 4 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
