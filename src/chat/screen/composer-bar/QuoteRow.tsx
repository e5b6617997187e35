/*
 * Shows the quoted text that the next message replies to, cut to two lines, with a button that
 * takes the quote out of the draft. The text comes in as a prop, so the parent decides when the
 * row appears and must stop rendering it once `replyTo` is null.
 */
import { StyleSheet, View } from 'react-native';
import { changeDraft } from '@/chat/draft/draft';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function QuoteRow({ text }: { text: string }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The close icon is 18 wide, and a hit slop of 12 on each side makes the touch area 42.
  return (
    <View style={styles.row}>
      <Ionicons name="return-down-forward-outline" size={16} color={colors.textDim} />
      <Text numberOfLines={2} style={[styles.text, { color: colors.textDim }]}>
        {text}
      </Text>
      <Touchable
        accessibilityLabel={t('common.cancel')}
        hitSlop={12}
        rippleBorderless
        onPress={() => changeDraft(chat, { replyTo: null })}
      >
        <Ionicons name="close" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm, paddingHorizontal: space.xs },
  text: { flex: 1, fontSize: 14, lineHeight: 20 },
});
