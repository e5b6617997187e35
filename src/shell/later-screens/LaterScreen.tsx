import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { awaitLaterScreen, retryLaterScreen, screenIn, useLaterScreens } from './laterScreens';

const SPINNER_AFTER_MS = 400;

/** A screen that may still be on its way when somebody opens it. */
export function LaterScreen({ file, ...props }: { file: string }) {
  const Screen = useLaterScreens((screens) => screenIn(screens, file));
  return Screen ? <Screen {...props} /> : <ComingScreen file={file} />;
}

function ComingScreen({ file }: { file: string }) {
  const { t } = useTranslation();
  const { font, ui } = useTheme();
  const failed = useLaterScreens((screens) => screens.failed);
  useEffect(() => awaitLaterScreen(file), [file]);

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
        <Touchable onPress={() => retryLaterScreen(file)} style={styles.retry}>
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
