import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenShareGlyph } from '../callGlyphs';
import { useSharedVoiceCall } from '../session/sharedCall';
import { endCall, toggleMute } from '../session/voiceCall';
import { VOICE_COPY } from '../voiceCopy';
import type { CallColors } from './callColors';

const SIZE = 66;
const RED = '#E5484D';
const WHITE = '#FFFFFF';
const MARGINS = 36;

const gapBetween = (width: number, count: number) =>
  Math.max(10, Math.min(26, Math.floor((width - MARGINS - SIZE * count) / Math.max(1, count - 1))));

type TopButtonProps = {
  label: string;
  colors: CallColors;
  checked?: boolean;
  onPress: () => void;
  children: ReactNode;
};

export const TopButton = ({ label, colors, checked, onPress, children }: TopButtonProps) => (
  <Touchable
    accessibilityLabel={label}
    accessibilityRole={checked === undefined ? 'button' : 'switch'}
    accessibilityState={{ checked }}
    // A clipped ripple would also clip the checkmark at the edge.
    rippleBorderless
    hitSlop={4}
    onPress={onPress}
    style={({ pressed }) => [styles.top, { backgroundColor: colors.topButton }, pressed && styles.pressed]}
  >
    {children}
    {checked && (
      <View style={styles.badge}>
        <Ionicons name="checkmark" size={10} color={colors.onFilled} />
      </View>
    )}
  </Touchable>
);

type RoundButtonProps = {
  label: string;
  colors: CallColors;
  on?: boolean;
  /** For a button that is no switch: drawn as if it were on. */
  solid?: boolean;
  disabled?: boolean;
  onPress: () => void;
  children: (color: string) => ReactNode;
};

export function RoundButton({
  label,
  colors,
  on = false,
  solid = false,
  disabled = false,
  onPress,
  children,
}: RoundButtonProps) {
  const isFilled = on || solid;
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityState={{ selected: on, disabled }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.round,
        isFilled ? styles.filled : { backgroundColor: colors.roundButton },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {children(isFilled ? colors.onFilled : colors.text)}
    </Touchable>
  );
}

const CameraGlyph = ({ color, isOn }: { color: string; isOn: boolean }) => (
  <View>
    <Ionicons name={isOn ? 'videocam' : 'videocam-outline'} size={27} color={color} />
    {!isOn && <View style={[styles.crossedOut, { backgroundColor: color }]} />}
  </View>
);

export type CallSwitch = { on: boolean; enabled: boolean; onToggle: () => void };

type CallButtonsProps = { colors: CallColors; camera?: CallSwitch; screen?: CallSwitch };

export function CallButtons({ colors, camera, screen }: CallButtonsProps) {
  const copy = useCopy(VOICE_COPY);
  const { width } = useWindowDimensions();
  const muted = useSharedVoiceCall((call) => call.muted);
  const isConnecting = useSharedVoiceCall(({ state }) => state === 'connecting');
  const count = 2 + Number(camera !== undefined) + Number(screen !== undefined);
  return (
    <View style={[styles.row, { gap: gapBetween(width, count) }]}>
      <RoundButton
        label={muted ? copy.unmute : copy.mute}
        colors={colors}
        on={!muted}
        disabled={isConnecting}
        onPress={toggleMute}
      >
        {(color) => <Ionicons name={muted ? 'mic-off' : 'mic'} size={27} color={color} />}
      </RoundButton>
      {screen && (
        <RoundButton
          label={screen.on ? copy.stopShare : copy.shareScreen}
          colors={colors}
          on={screen.on}
          disabled={!screen.enabled}
          onPress={screen.onToggle}
        >
          {(color) => <ScreenShareGlyph color={color} size={28} isOff={!screen.on} />}
        </RoundButton>
      )}
      {camera && (
        <RoundButton
          label={camera.on ? copy.cameraOff : copy.cameraOn}
          colors={colors}
          on={camera.on}
          disabled={!camera.enabled}
          onPress={camera.onToggle}
        >
          {(color) => <CameraGlyph color={color} isOn={camera.on} />}
        </RoundButton>
      )}
      <RoundButton label={copy.end} colors={colors} solid onPress={endCall}>
        {() => <Ionicons name="close" size={32} color={RED} />}
      </RoundButton>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: 21 },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 16,
    height: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: WHITE,
  },
  row: { flexDirection: 'row', justifyContent: 'center' },
  round: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIZE / 2,
  },
  filled: { backgroundColor: WHITE, boxShadow: '0 2px 10px rgba(0,0,0,0.14)' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
  crossedOut: {
    position: 'absolute',
    top: 12.5,
    left: -1,
    width: 29,
    height: 2,
    borderRadius: 1,
    transform: [{ rotate: '45deg' }],
  },
});
