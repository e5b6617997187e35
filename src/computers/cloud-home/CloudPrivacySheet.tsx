/*
 * Shows a sheet that explains privacy for the cloud computer as a fixed list of promises, each
 * with an icon, a title and a body. The parent owns `visible`; this component keeps no state and
 * asks to be closed through `onClose`, which serves both the sheet itself and its single button.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Rows appear in this order. The title key is also the React key of its row, so two promises can't
 * share a title.
 */
const PROMISES: readonly { icon: IconName; title: TextKey; body: TextKey }[] = [
  { icon: 'lock-closed-outline', title: 'computer.privacyOwnTitle', body: 'computer.privacyOwnBody' },
  { icon: 'shield-checkmark-outline', title: 'computer.privacyJailTitle', body: 'computer.privacyJailBody' },
  { icon: 'hand-left-outline', title: 'computer.privacyYouTitle', body: 'computer.privacyYouBody' },
  { icon: 'refresh-outline', title: 'computer.privacyClearTitle', body: 'computer.privacyClearBody' },
];
/**
 * Share of the window's height that the sheet's body may take: in a window 800 high, 0.6 × 800 =
 * 480.
 */
const MAX_WINDOW_SHARE = 0.6;

export function CloudPrivacySheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Read through the hook, not once at load, so the limit follows rotation and resizing.
  const { height } = useWindowDimensions();
  return (
    <ConfirmSheet
      visible={visible}
      title={t('computer.privacy')}
      bodyMaxHeight={MAX_WINDOW_SHARE * height}
      onClose={onClose}
      actions={[{ label: t('common.close'), primary: true, onPress: onClose }]}
    >
      <View style={styles.promises}>
        {PROMISES.map(({ icon, title, body }) => (
          <View key={title} style={styles.promise}>
            <Ionicons name={icon} size={20} color={colors.textDim} />
            <View style={styles.texts}>
              <Text style={[styles.title, { color: colors.text }]}>{t(title)}</Text>
              <Text style={[styles.body, { color: colors.textDim }]}>{t(body)}</Text>
            </View>
          </View>
        ))}
      </View>
    </ConfirmSheet>
  );
}

const styles = StyleSheet.create({
  promises: { gap: 18, paddingBottom: 12 },
  promise: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  body: { fontSize: 14, lineHeight: 20 },
});
