/*
 * Lays a row of floating controls over the top of a remote picture: the back button, then a chip
 * with the status, then the page's action at the far end. Status and action can each be null, and
 * their part is then left out. The action itself is drawn by the same capsule as in the normal
 * header.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { floatingLook } from '@/ui/header/headerDisc';
import { IconButton } from '@/ui/header/IconButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ActionCapsule, type ComputerPageAction, type ComputerPageStatus } from './ActionCapsule';
import { KeyboardFab } from './ComputerDock';
import { StatusDot } from './StatusDot';

/** Space that the floating header takes up. */
export const FLOATING_TOP_INSET = 60;

/**
 * `host` and `title` are shown only inside the status chip, so they don't appear while `status` is
 * null.
 */
type ComputerFloatingBackProps = {
  onBack: () => void;
  title?: string;
  host?: string;
  status: ComputerPageStatus | null;
  action: ComputerPageAction | null;
};

/** Replaces the header while the phone is held sideways: back, status and actions float over the picture. */
export function ComputerFloatingBack({ onBack, title, host, status, action }: ComputerFloatingBackProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Touches between the controls pass through to the picture. The chip's text skips missing parts:
  // with the title "MacBook", no host and the label "Connected" it reads "MacBook · Connected".
  return (
    <View pointerEvents="box-none" style={styles.bar}>
      <IconButton name="chevron-back" label={t('common.back')} onPress={onBack} />
      {status && (
        <View style={[styles.chip, floatingLook(colors)]}>
          <StatusDot tone={status.tone} />
          <Text
            numberOfLines={1}
            accessibilityLiveRegion="polite"
            style={{ fontSize: 13, fontWeight: '500', color: colors.text }}
          >
            {[host, title, status.label].filter(Boolean).join(' · ')}
          </Text>
        </View>
      )}
      {action && (
        <>
          <View pointerEvents="none" style={styles.gap} />
          {action.keyboard && <KeyboardFab {...action.keyboard} />}
          <ActionCapsule action={action} />
        </>
      )}
    </View>
  );
}

/**
 * `gap` takes up the free width and so pushes the keyboard button and the action to the right
 * edge. When space is short, the chip shrinks and its text is cut off.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    zIndex: 1,
    top: space.sm,
    left: space.sm,
    right: space.sm,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
  },
  chip: {
    height: 32,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    borderRadius: 16,
    paddingHorizontal: space.md,
  },
  gap: { flexGrow: 1 },
});
