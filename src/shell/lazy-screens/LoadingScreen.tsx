import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { LoadFailure } from '@/ui/pages/LoadFailure';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { loadScreenWithRetries, retryScreen, useLazyScreens } from './lazyScreens';

const SPINNER_AFTER_MS = 400;

/** Shown until the scripts of a screen have loaded. `onBack` is for viewers, which open in a modal. */
export function LoadingScreen({ file, onBack }: { file: string; onBack?: () => void }) {
  const { ui } = useTheme();
  const failed = useLazyScreens((screens) => screens.failed);
  useEffect(() => loadScreenWithRetries(file), [file]);

  return (
    <View style={ui.screen}>
      {(failed || onBack) && <ScreenHeader onBack={onBack} inModal={onBack !== undefined} />}
      {failed ? (
        <LoadFailure onRetry={() => retryScreen(file)} />
      ) : (
        <View style={styles.middle}>
          <LateSpinner after={SPINNER_AFTER_MS} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
