/*
 * Fills the place of a screen whose bundle is still loading, and starts that loading itself. It
 * shows a late spinner, or a message with a retry button once the shared store notes a failure.
 * The store changes when a bundle arrives, and whoever rendered this placeholder then swaps it for
 * the real screen.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { awaitLaterScreen, retryLaterScreen, useLaterScreens } from './laterScreens';

const SPINNER_AFTER_MS = 400;

/** Stands in for a screen until its scripts are there. With `onBack` it lies above the page. */
export function ComingScreen({ file, onBack }: { file: string; onBack?: () => void }) {
  const { t } = useTranslation();
  const { font, ui } = useTheme();
  const failed = useLaterScreens((screens) => screens.failed);
  // The effect hands back the function that ends the retries, so they stop when this placeholder
  // goes away or gets another file.
  useEffect(() => awaitLaterScreen(file), [file]);

  return (
    <View style={ui.screen}>
      {(failed || onBack) && <ScreenHeader onBack={onBack} inModal={onBack !== undefined} />}
      {failed ? (
        <View style={styles.middle} accessibilityRole="alert">
          <Text style={font.body}>{t('common.loadFailed')}</Text>
          <Touchable onPress={() => retryLaterScreen(file)} style={styles.retry}>
            <Text style={font.bodyStrong}>{t('common.retry')}</Text>
          </Touchable>
        </View>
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
  retry: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
});
