import { StyleSheet } from 'react-native';
import { AccountButton } from '@/ui/controls/AccountButton';
import { LinkButton } from '@/ui/controls/LinkButton';
import type { IconName } from '@/ui/icons/Ionicons';
import { CenteredPage } from '@/ui/pages/CenteredPage';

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
  return (
    <CenteredPage icon={icon} title={title} text={message}>
      {actionLabel && onAction && (
        <AccountButton label={actionLabel} onPress={onAction} style={styles.action} />
      )}
      {secondaryLabel && onSecondary && <LinkButton label={secondaryLabel} onPress={onSecondary} />}
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  action: { marginTop: 8 },
});
