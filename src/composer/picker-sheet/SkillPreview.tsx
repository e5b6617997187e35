/*
 * Slides the details of a skill up over the picker, above a dimmed backdrop. The parent owns the
 * stack of skills and the closing flag, and this component asks for changes through its callbacks.
 * A single animated value, the vertical offset of the sheet, moves the sheet and sets the dimming,
 * whether a drag or an animation changes it. Closing is a round trip: `onClose` asks the parent,
 * `closing` comes back and starts the slide, and `onClosed` reports its end.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, PanResponder, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Skill } from '@/api/endpoints/work/skills';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { SkillDetail } from '@/skills/detail/SkillDetail';
import { PAGE_WIDTH } from '@/ui/layout/windowSizes';
import { useNativeDriver } from '@/ui/motion';
import { Backdrop } from '@/ui/sheets/Backdrop';
import { useTheme } from '@/ui/theme/ThemeProvider';

const GAP = 10;
const OPEN_MS = 300;
const CLOSE_MS = 240;
/**
 * The downward distance that a drag has to exceed: at 70 the sheet springs back, at 71 it closes.
 */
const DRAG_TO_CLOSE = 70;

type SkillPreviewProps = {
  ownerId: string;
  /** A stack: only the last skill is visible. */
  skillIds: readonly string[];
  /** True while the sheet slides away. `onClosed` is called at the end. */
  closing: boolean;
  onClose: () => void;
  onClosed: () => void;
  onUse: (skill: Skill) => void;
  onChange: (skillIds: readonly string[]) => void;
};

export function SkillPreview({
  ownerId,
  skillIds,
  closing,
  onClose,
  onClosed,
  onUse,
  onChange,
}: SkillPreviewProps) {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const { offset, backdropOpacity, dragHandlers } = useSheetSlide({ closing, onClose, onClosed });
  // Also the key of `SkillDetail`, so another skill gets a fresh page without the state of the
  // last one.
  const skillId = skillIds.at(-1) ?? '';
  return (
    <View style={StyleSheet.absoluteFill}>
      <Animated.View style={[StyleSheet.absoluteFill, { opacity: backdropOpacity }]}>
        <Backdrop color="#000" onPress={onClose} />
      </Animated.View>
      <Animated.View
        accessibilityViewIsModal
        style={[
          styles.sheet,
          { marginTop: top + GAP, backgroundColor: colors.bg, transform: [{ translateY: offset }] },
        ]}
      >
        <View {...dragHandlers} style={styles.grip}>
          <View style={[styles.grabber, { backgroundColor: colors.borderHi }]} />
        </View>
        <SkillDetail
          key={skillId}
          skillId={skillId}
          ownerId={ownerId}
          sheet={{
            onClose,
            onBack: skillIds.length > 1 ? () => onChange(skillIds.slice(0, -1)) : undefined,
            onUse,
            // From `['a']`, opening `b` gives `['a', 'b']`, and going back cuts off the last id.
            // With a single id there is no `onBack`.
            onOpenSkill: (id) => onChange([...skillIds, id]),
          }}
        />
      </Animated.View>
    </View>
  );
}

function useSheetSlide(sheet: { closing: boolean; onClose: () => void; onClosed: () => void }) {
  const { closing } = sheet;
  const { height } = useWindowDimensions();
  const reducedMotion = useReducedMotion();
  const latestSheet = useRef(sheet);
  useLayoutEffect(() => {
    latestSheet.current = sheet;
  });

  // Created once, because a new value or responder in a later render would lose the position
  // during a drag. The sheet starts a full window height down, out of sight, until the effect
  // below moves it.
  const [{ offset, backdropOpacity, dragHandlers }] = useState(() => {
    const position = new Animated.Value(height);
    const responder = PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      // An upward drag has a negative `dy`, and 0 keeps the sheet from rising above its resting
      // place.
      onPanResponderMove: (_, { dy }) => position.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, { dy }) => {
        if (dy > DRAG_TO_CLOSE) latestSheet.current.onClose();
        else Animated.spring(position, { toValue: 0, bounciness: 0, useNativeDriver }).start();
      },
    });
    // With a height of 800, an offset of 0 dims by 0.35, 400 by 0.175 and 800 not at all.
    return {
      offset: position,
      backdropOpacity: position.interpolate({
        inputRange: [0, Math.max(1, height)],
        outputRange: [0.35, 0],
        extrapolate: 'clamp',
      }),
      dragHandlers: responder.panHandlers,
    };
  });

  // Opens the sheet on mount and closes it when `closing` turns true. The animation starts from
  // the current offset, so after a drag it continues from where the finger let go.
  useEffect(() => {
    const duration = reducedMotion ? 0 : closing ? CLOSE_MS : OPEN_MS;
    Animated.timing(offset, {
      toValue: closing ? height : 0,
      duration,
      easing: closing ? Easing.in(Easing.cubic) : Easing.out(Easing.cubic),
      useNativeDriver,
    }).start();
    if (!closing) return;
    // A timer instead of the animation's callback: if the callback never came, the preview would stay open.
    const timer = setTimeout(() => latestSheet.current.onClosed(), duration);
    // Stops the timer if the preview unmounts or `closing` turns false again. Otherwise an old
    // timer would remove a preview that is open.
    return () => clearTimeout(timer);
  }, [closing, height, reducedMotion, offset]);

  return { offset, backdropOpacity, dragHandlers };
}

const styles = StyleSheet.create({
  sheet: {
    flex: 1,
    width: '100%',
    maxWidth: PAGE_WIDTH,
    alignSelf: 'center',
    borderTopLeftRadius: 14,
    borderTopRightRadius: 14,
    overflow: 'hidden',
  },
  grip: { height: 22, alignItems: 'center', justifyContent: 'center' },
  grabber: { width: 40, height: 4, borderRadius: 2 },
});
