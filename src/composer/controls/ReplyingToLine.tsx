import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ReplyingToLineProps = { children: ReactNode; onCancel: () => void; style?: StyleProp<ViewStyle> };

/** Above a text field: the message or comment that the user replies to. */
export function ReplyingToLine({ children, onCancel, style }: ReplyingToLineProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.line, style]}>
      <Text numberOfLines={1} style={[styles.text, { color: colors.textDim }]}>
        {children}
      </Text>
      <Touchable
        rippleBorderless
        hitSlop={12}
        accessibilityLabel={t('roomChat.cancelReply')}
        onPress={onCancel}
      >
        <Ionicons name="close" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  text: { flex: 1, fontSize: 14, lineHeight: 20 },
});
