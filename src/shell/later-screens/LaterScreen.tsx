import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { awaitLaterScreens, retryLaterScreens, useLaterScreens } from './laterScreens';

const SPINNER_AFTER_MS = 400;

/** A screen that may still be on its way when somebody opens it. */
export function LaterScreen({ file, ...props }: { file: string }) {
  const Screen = useLaterScreens(({ screenOf }) => screenOf?.(file).default);
  return Screen ? <Screen {...props} /> : <ComingScreen />;
}

function ComingScreen() {
  const { t } = useTranslation();
  const { font, ui } = useTheme();
  const failed = useLaterScreens((screens) => screens.failed);
  useEffect(awaitLaterScreens, []);

  if (!failed)
    return (
      <View style={[ui.screen, styles.middle]}>
        <LateSpinner after={SPINNER_AFTER_MS} />
      </View>
    );
  return (
    <View style={ui.screen}>
      <ScreenHeader />
      <View style={[styles.middle, styles.fill]} accessibilityRole="alert">
        <Text style={font.body}>{t('common.loadFailed')}</Text>
        <Touchable onPress={retryLaterScreens} style={styles.retry}>
          <Text style={font.bodyStrong}>{t('common.retry')}</Text>
        </Touchable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  middle: { alignItems: 'center', justifyContent: 'center' },
  retry: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
});
