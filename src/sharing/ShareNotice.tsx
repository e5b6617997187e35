import { StyleSheet } from 'react-native';
import { AccountButton } from '@/ui/controls/AccountButton';
import { LinkButton } from '@/ui/controls/LinkButton';
import type { IconName } from '@/ui/icons/Ionicons';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ShareNoticeProps = {
  icon?: IconName;
  title: string;
  message?: string | null;
  actionLabel?: string;
  onAction?: () => void;
  secondaryLabel?: string;
  onSecondary?: () => void;
};

export function ShareNotice({
  icon = 'lock-closed-outline',
  title,
  message,
  actionLabel,
  onAction,
  secondaryLabel,
  onSecondary,
}: ShareNoticeProps) {
  const { colors } = useTheme();
  return (
    <CenteredPage icon={icon} title={title}>
      {!!message && <Text style={[styles.message, { color: colors.textDim }]}>{message}</Text>}
      {actionLabel && onAction && (
        <AccountButton label={actionLabel} onPress={onAction} style={styles.action} />
      )}
      {secondaryLabel && onSecondary && <LinkButton label={secondaryLabel} onPress={onSecondary} />}
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  message: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
  action: { marginTop: 8 },
});
