/*
 * Replaces the screen when drawing it throws, reports the error and offers a retry. The router
 * passes in both the error and the `retry` function, which draws the failed part again.
 */
import type { ErrorBoundaryProps } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { captureException } from '@/platform/system/crashReports';
import { Text } from '@/ui/text/Text';

/** Uses no context of the app, because a provider may be what failed. */
export function ErrorBoundary({ error, retry }: ErrorBoundaryProps) {
  const { t } = useTranslation();

  // Reports once for each error object: drawing this screen again sends nothing, but a retry that
  // throws a new error is reported too.
  useEffect(() => {
    captureException(error, { boundary: 'router' });
  }, [error]);

  // Brings its own `SafeAreaProvider`, because one higher up may not be there after a crash. The
  // message shown is a general text; the error's own message only goes to the report.
  return (
    <SafeAreaProvider style={styles.page}>
      <StatusBar style="light" />
      <SafeAreaView style={styles.content}>
        <Text style={styles.title}>{t('app.crashTitle')}</Text>
        <Text style={styles.message} numberOfLines={4}>
          {t('app.crashBody')}
        </Text>
        <Pressable accessibilityRole="button" style={styles.button} onPress={retry}>
          <Text style={styles.label}>{t('common.retry')}</Text>
        </Pressable>
      </SafeAreaView>
    </SafeAreaProvider>
  );
}

/**
 * The colours are fixed and dark, which is why the status bar above has light text.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#0E0E10' },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 },
  title: { color: '#F2F2F5', fontSize: 20, fontWeight: '600', textAlign: 'center' },
  message: { color: '#8A8A92', fontSize: 14, textAlign: 'center' },
  button: {
    marginTop: 12,
    paddingHorizontal: 28,
    paddingVertical: 12,
    borderRadius: 999,
    backgroundColor: '#f2f2f7',
  },
  label: { color: '#15151a', fontSize: 16, fontWeight: '600' },
});
