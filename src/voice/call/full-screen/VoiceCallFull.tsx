import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { StyleSheet, type TextStyle, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDefiniteOffline } from '@/api/connection/reconnects';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { isFlatWindow } from '@/ui/layout/windowSizes';
import { StableModal } from '@/ui/sheets/StableModal';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { canCommit, fullStatus } from '../callStatus';
import { useSharedVoiceCall } from '../session/sharedCall';
import { commit, interrupt } from '../session/voiceCall';
import { useCallStatus } from '../useCallStatus';
import { VOICE_COPY } from '../voiceCopy';
import { CallBackground, EdgeScrim } from './CallBackground';
import { CallDots } from './CallDots';
import { Captions } from './Captions';
import { CallButtons, type CallSwitch, TopButton } from './callButtons';
import { type CallColors, callColors } from './callColors';
import { toggleCaptions, useCaptionsOn } from './captionsSwitch';

type VoiceCallFullProps = {
  visible: boolean;
  camera?: CallSwitch;
  screen?: CallSwitch;
  cameraView?: ReactNode;
  onFlip: () => void;
  onMinimize: () => void;
  onStop?: () => void;
};

export const VoiceCallFull = ({ visible, ...call }: VoiceCallFullProps) => (
  <StableModal visible={visible} animationType="fade" onRequestClose={call.onMinimize}>
    {visible && <Call {...call} />}
  </StableModal>
);

function Call({
  camera,
  screen,
  cameraView,
  onFlip,
  onMinimize,
  onStop,
}: Omit<VoiceCallFullProps, 'visible'>) {
  const copy = useCopy(VOICE_COPY);
  const { scheme } = useTheme();
  const { top, bottom, left, right } = useSafeAreaInsets();
  const captionsOn = useCaptionsOn();
  const isFlat = isFlatWindow(useWindowDimensions());
  const showsCamera = camera?.on === true && cameraView !== undefined;
  const isDark = showsCamera || scheme === 'dark';
  const colors = callColors(isDark);
  const shadow = showsCamera ? styles.shadow : undefined;
  useKeepAwakeWhile(showsCamera);
  return (
    <View
      accessibilityViewIsModal
      style={[
        styles.screen,
        { paddingTop: top + 8, paddingBottom: bottom + 12, paddingLeft: left, paddingRight: right },
        { backgroundColor: showsCamera ? '#000' : colors.background },
      ]}
    >
      <StatusBar style={isDark ? 'light' : 'dark'} />
      {showsCamera ? (
        <>
          <View style={StyleSheet.absoluteFill} pointerEvents="none">
            {cameraView}
          </View>
          <EdgeScrim />
        </>
      ) : (
        <CallBackground isDark={isDark} />
      )}
      <ScreenReaderText accessibilityRole="header">{copy.inCall}</ScreenReaderText>
      <View style={styles.top}>
        <TopButton label={copy.minimize} colors={colors} onPress={onMinimize}>
          <Ionicons name="chevron-down" size={24} color={colors.text} />
        </TopButton>
        <View style={styles.gap} />
        {showsCamera && (
          <TopButton label={copy.flip} colors={colors} onPress={onFlip}>
            <Ionicons name="camera-reverse-outline" size={22} color={colors.text} />
          </TopButton>
        )}
        <TopButton label={copy.captions} colors={colors} checked={captionsOn} onPress={toggleCaptions}>
          <Text
            allowFontScaling={false}
            style={[styles.glyph, copy.captionGlyph.length === 1 && styles.oneLetter, { color: colors.text }]}
          >
            {copy.captionGlyph}
          </Text>
        </TopButton>
      </View>
      <View style={[styles.conversation, isFlat && styles.sideBySide]}>
        <Status colors={colors} shadow={shadow} />
        {captionsOn && <Captions colors={colors} shadow={shadow} beside={isFlat} />}
      </View>
      <TextButtons colors={colors} onStop={onStop} />
      <CallButtons colors={colors} camera={camera} screen={screen} />
      <Text style={[styles.footer, { color: colors.dim }, shadow]}>{copy.aiMade}</Text>
    </View>
  );
}

function Status({ colors, shadow }: { colors: CallColors; shadow?: TextStyle }) {
  const { t } = useTranslation();
  const status = useCallStatus(fullStatus);
  // The call covers the notice that other pages show.
  const text = useDefiniteOffline() ? t('app.offline') : status.text;
  const isSpeaking = useSharedVoiceCall(({ state, held }) => state === 'speaking' && !held);
  const content = (
    <>
      <CallDots color={colors.dots} />
      <Text numberOfLines={2} style={[styles.status, { color: colors.dim }, shadow]}>
        {text}
      </Text>
    </>
  );
  const accessibility = {
    accessibilityLabel: text,
    accessibilityLiveRegion: 'polite',
    style: styles.middle,
  } as const;
  return isSpeaking ? (
    <Touchable {...accessibility} android_ripple={null} onPress={interrupt}>
      {content}
    </Touchable>
  ) : (
    <View accessible {...accessibility}>
      {content}
    </View>
  );
}

/**
 * "Done" ends the user's turn to speak without waiting for a pause. The row keeps its height while it is empty,
 * so that the buttons below don't move.
 */
function TextButtons({ colors, onStop }: { colors: CallColors; onStop?: () => void }) {
  const { t } = useTranslation();
  const { done } = useCopy(VOICE_COPY);
  const canEndTurn = useSharedVoiceCall(canCommit);
  return (
    <View style={styles.textButtons}>
      {onStop && <TextButton label={t('chat.stop')} colors={colors} onPress={onStop} />}
      {canEndTurn && <TextButton label={done} colors={colors} onPress={commit} />}
    </View>
  );
}

type TextButtonProps = { label: string; colors: CallColors; onPress: () => void };

const TextButton = ({ label, colors, onPress }: TextButtonProps) => (
  <Touchable
    accessibilityLabel={label}
    onPress={onPress}
    style={[styles.textButton, { backgroundColor: colors.roundButton }]}
  >
    <Text style={[styles.textButtonLabel, { color: colors.text }]}>{label}</Text>
  </Touchable>
);

const styles = StyleSheet.create({
  screen: { flex: 1 },
  shadow: {
    textShadowColor: 'rgba(0,0,0,0.55)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
  top: { flexDirection: 'row', gap: 10, paddingHorizontal: 16 },
  gap: { flex: 1 },
  glyph: { fontSize: 13, fontWeight: '700' },
  oneLetter: { fontSize: 18 },
  conversation: { flex: 1 },
  sideBySide: { flexDirection: 'row' },
  middle: { flex: 1, minHeight: 120, alignItems: 'center', justifyContent: 'center', gap: 18, padding: 24 },
  status: { fontSize: 16, lineHeight: 22, textAlign: 'center' },
  textButtons: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
  textButton: { minHeight: 40, justifyContent: 'center', paddingHorizontal: 22, borderRadius: 20 },
  textButtonLabel: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  footer: { marginTop: 14, fontSize: 12, lineHeight: 16, textAlign: 'center' },
});
