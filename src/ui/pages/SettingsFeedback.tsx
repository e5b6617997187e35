import { StyleSheet } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { LoadFailure } from './LoadFailure';

type SettingsFeedbackProps = {
  error?: string;
  loading?: boolean;
  onRetry?: () => void;
  retrying?: boolean;
};

export function SettingsFeedback({ error, loading, ...retry }: SettingsFeedbackProps) {
  if (error) return <LoadFailure text={error} {...retry} />;
  return loading && <Spinner style={styles.loading} />;
}

const styles = StyleSheet.create({ loading: { paddingVertical: 12 } });
