/*
 * A round button beside a text message that stays invisible until the focus reaches it, and hides
 * again when the focus leaves.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const SIZE = 32;

type TextMenuButtonProps = { isOwn: boolean; onPress: () => void };

/** Opens the menu of a text message in browsers, where the keyboard can't select text. */
export function TextMenuButton({ isOwn, onPress }: TextMenuButtonProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isReached, setReached] = useState(false);
  // Opacity hides the button without taking it out of the focus order. Until it is reached, it
  // lets pointer presses through to what lies beneath.
  return (
    <Touchable
      accessibilityLabel={t('common.more')}
      onFocus={() => setReached(true)}
      onBlur={() => setReached(false)}
      onPress={onPress}
      pointerEvents={isReached ? 'auto' : 'none'}
      style={[styles.button, isOwn ? styles.before : styles.after, !isReached && styles.unseen]}
    >
      <Ionicons name="ellipsis-horizontal" size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * The side styles pin the button outside its parent: right at 100% puts it to the left of an own
 * message.
 */
const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    bottom: 0,
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIZE / 2,
  },
  before: { right: '100%', marginRight: space.xs },
  after: { left: '100%', marginLeft: space.xs },
  unseen: { opacity: 0 },
});
