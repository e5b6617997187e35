import {
  type ReactNode,
  type Ref,
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import {
  Animated,
  Easing,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import { useNativeDriver } from '@/ui/motion';
import { createSlidingPage, EDGE_WIDTH, type SlideMotion, SWIPE_SLOP, swipeLeaves } from './edgeSwipe';

export type EdgeSwipeBackHandle = {
  goBack(): void;
  /** Moves the content off screen, from where `finishForward` slides it in. */
  prepareForward(): void;
  finishForward(): void;
};

type EdgeSwipeBackViewProps = {
  ref?: Ref<EdgeSwipeBackHandle>;
  children: ReactNode;
  onBack: () => void;
  /** If false, the user can't go back, and running animations end. */
  enabled?: boolean;
  /** False turns off the swipe; `goBack` still works. */
  gesture?: boolean;
  /** The swipe may begin anywhere, not only at the left edge. */
  fullScreen?: boolean;
  /** The content follows the finger, and slides out when the user goes back. */
  interactive?: boolean;
  underlay?: ReactNode;
  enterOnMount?: boolean;
  onEnterComplete?: () => void;
  style?: StyleProp<ViewStyle>;
};

export function EdgeSwipeBackView(props: EdgeSwipeBackViewProps) {
  const { ref, children, enabled = true, gesture = true, fullScreen = false, interactive = false } = props;
  const { underlay, enterOnMount = false, style } = props;
  const { width } = useWindowDimensions();
  const latest = useRef({ ...props, width });
  useLayoutEffect(() => {
    latest.current = { ...props, width };
  });

  const [isMoving, setMoving] = useState(false);
  const [{ translateX, page }] = useState(() => {
    const offset = new Animated.Value(enterOnMount ? width : 0);
    return {
      translateX: offset,
      page: createSlidingPage(
        {
          start: (motion, onStop) =>
            animate(offset, motion, latest.current.width).start(({ finished }) => onStop(finished)),
          stop: () => offset.stopAnimation(),
          set: (value) => offset.setValue(value),
        },
        {
          width: () => latest.current.width,
          nextFrame: (step) => requestAnimationFrame(step),
          onBack: () => latest.current.onBack(),
          onEntered: () => latest.current.onEnterComplete?.(),
          onMoving: setMoving,
        },
      ),
    };
  });

  const entered = useRef(false);
  useEffect(() => {
    if (!enterOnMount || !interactive || entered.current) return;
    entered.current = true;
    page.enter();
  }, [enterOnMount, interactive, page]);
  useEffect(() => {
    if (!enabled) page.resetPosition();
  }, [enabled, page]);
  useEffect(() => page.dispose, [page]);

  const goBack = useCallback(() => {
    if (!enabled) return;
    if (interactive) page.leave();
    else latest.current.onBack();
  }, [enabled, interactive, page]);
  useImperativeHandle(
    ref,
    () => ({
      goBack,
      prepareForward: () => interactive && page.moveOffScreen(),
      finishForward: () => interactive && page.slideIn(),
    }),
    [goBack, interactive, page],
  );

  const pan = useMemo(() => {
    const swipe = Gesture.Pan()
      .enabled(enabled && gesture)
      .maxPointers(1)
      .activeOffsetX(SWIPE_SLOP)
      .failOffsetX(-SWIPE_SLOP)
      .failOffsetY([-SWIPE_SLOP, SWIPE_SLOP])
      .runOnJS(true);
    if (!fullScreen) swipe.hitSlop({ left: 0, width: EDGE_WIDTH });
    if (!interactive) {
      return swipe.onEnd(({ translationX, velocityX }, success) => {
        if (success && swipeLeaves(translationX, velocityX)) latest.current.onBack();
      });
    }
    return swipe
      .onStart(page.beginDrag)
      .onUpdate(({ translationX }) => page.drag(translationX))
      .onEnd(({ translationX, velocityX }, success) => {
        if (success) page.endDrag(translationX, velocityX);
      })
      .onFinalize(page.cancelDrag);
  }, [enabled, gesture, fullScreen, interactive, page]);

  return (
    <GestureHandlerRootView style={[styles.fill, style]}>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View collapsable={false} style={styles.fill}>
          {interactive ? (
            <>
              {underlay && <View style={[StyleSheet.absoluteFill, styles.untouched]}>{underlay}</View>}
              <Animated.View
                style={[styles.fill, isMoving && styles.lifted, { transform: [{ translateX }] }]}
              >
                {children}
              </Animated.View>
            </>
          ) : (
            children
          )}
        </View>
      </GestureDetector>
    </GestureHandlerRootView>
  );
}

function animate(offset: Animated.Value, motion: SlideMotion, width: number) {
  if (motion === 'snap')
    return Animated.spring(offset, { toValue: 0, damping: 24, stiffness: 260, mass: 0.8, useNativeDriver });
  const isLeaving = motion === 'leave';
  return Animated.timing(offset, {
    toValue: isLeaving ? width : 0,
    duration: isLeaving ? 220 : 260,
    easing: isLeaving ? Easing.inOut(Easing.cubic) : Easing.out(Easing.cubic),
    useNativeDriver,
  });
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  untouched: { pointerEvents: 'none' },
  lifted: { boxShadow: '-3px 0 5px rgba(0,0,0,0.18)' },
});
