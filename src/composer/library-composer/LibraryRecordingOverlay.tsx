import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useNativeDriver } from '@/ui/motion';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RecLevelBars } from '@/voice/RecLevelBars';
import { LIBRARY_COMPOSER_COPY } from './libraryComposerCopy';
import type { LibraryRecordingVisual } from './recordingVisual';

export function LibraryRecordingOverlay({ visual }: { visual: LibraryRecordingVisual }) {
  return visual.active ? <Overlay visual={visual} /> : null;
}

function Overlay({ visual: { levels, zone } }: { visual: LibraryRecordingVisual }) {
  const { colors } = useTheme();
  const copy = useCopy(LIBRARY_COMPOSER_COPY);
  const toText = zone === 'text';
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      style={styles.overlay}
    >
      <Animated.View
        style={[StyleSheet.absoluteFill, { backgroundColor: colors.text, opacity: usePulse() }]}
      />
      <RecLevelBars levels={levels} />
      <View style={styles.zones}>
        <Zone label={copy.cancel} chosen={zone === 'cancel'} color="#ef4444">
          <Ionicons name="close" size={28} color="#fff" />
        </Zone>
        <Zone label={copy.toText} chosen={toText} color="#fff">
          <Text allowFontScaling={false} style={[styles.glyph, { color: toText ? '#15151a' : '#fff' }]}>
            文
          </Text>
        </Zone>
      </View>
      <Text style={styles.hint}>{zone === 'cancel' ? copy.releaseCancel : copy.slideHint}</Text>
    </View>
  );
}

type ZoneProps = { label: string; chosen: boolean; color: string; children: ReactNode };

const Zone = ({ label, chosen, color, children }: ZoneProps) => (
  <View style={styles.zone}>
    <View style={[styles.circle, chosen && { backgroundColor: color, transform: [{ scale: 1.15 }] }]}>
      {children}
    </View>
    <Text numberOfLines={1} style={styles.label}>
      {label}
    </Text>
  </View>
);

const PULSE_MS = 900;

function usePulse() {
  const reducedMotion = useReducedMotion();
  const [pulse] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (reducedMotion) return pulse.setValue(0);
    const step = (toValue: number) =>
      Animated.timing(pulse, {
        toValue,
        duration: PULSE_MS,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      });
    const animation = Animated.loop(Animated.sequence([step(1), step(0)]));
    animation.start();
    return () => animation.stop();
  }, [reducedMotion, pulse]);
  return pulse.interpolate({ inputRange: [0, 1], outputRange: [0.08, 0.22] });
}

// The circles are centred on the areas in which `HoldToTalkPad` recognises the finger.
const CIRCLE_SIZE = 62;
const EDGE_DISTANCE = 56;
const LABEL_WIDTH = CIRCLE_SIZE + 2 * EDGE_DISTANCE;

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    zIndex: 2000,
    elevation: 2000,
    alignItems: 'center',
    justifyContent: 'flex-end',
    backgroundColor: 'rgba(0,0,0,0.72)',
    pointerEvents: 'none',
  },
  zones: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: EDGE_DISTANCE,
    marginBottom: 22,
  },
  zone: { width: CIRCLE_SIZE, alignItems: 'center' },
  circle: {
    width: CIRCLE_SIZE,
    height: CIRCLE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CIRCLE_SIZE / 2,
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
  glyph: { fontSize: 19, lineHeight: 24, fontWeight: '700' },
  label: {
    width: LABEL_WIDTH,
    marginTop: 8,
    fontSize: 12,
    lineHeight: 16,
    textAlign: 'center',
    color: 'rgba(255,255,255,0.85)',
  },
  hint: { marginBottom: 110, fontSize: 13, lineHeight: 18, color: 'rgba(255,255,255,0.9)' },
});
