import { useEffect, useRef, useState } from 'react';
import { Animated, PanResponder, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { PressArea } from '@/ui/controls/PressArea';
import { Ionicons } from '@/ui/icons/Ionicons';
import {
  EXIT_BUTTON_SIZE,
  EXIT_DRAG_SLOP,
  EXIT_EDGE_MARGIN,
  EXIT_IDLE_OPACITY,
  exitLimits,
  exitPoint,
  exitRestAt,
  type Point,
  withinLimits,
} from './exitPlace';
import { saveExitRest, useExitRests } from './storedExitPlaces';

type AppFullscreenExitProps = { label: string; onPress: () => void };

/** A round button at the screen's edge that users can drag out of the way. It leaves the full screen. */
export function AppFullscreenExit({ label, onPress }: AppFullscreenExitProps) {
  const [size, setSize] = useState({ w: 0, h: 0 });
  const [isHeld, setHeld] = useState(false);
  return (
    <View
      // While the user drags the button, this layer covers the app, whose iframe would swallow the mouse
      // events.
      pointerEvents={isHeld ? 'auto' : 'box-none'}
      style={StyleSheet.absoluteFill}
      onLayout={({ nativeEvent: { layout } }) => setSize({ w: layout.width, h: layout.height })}
    >
      {size.w > 0 && size.h > 0 && (
        <ExitButton size={size} label={label} onPress={onPress} isHeld={isHeld} setHeld={setHeld} />
      )}
    </View>
  );
}

type ExitButtonProps = AppFullscreenExitProps & {
  size: { w: number; h: number };
  isHeld: boolean;
  setHeld: (isHeld: boolean) => void;
};

function ExitButton({ size, label, onPress, isHeld, setHeld }: ExitButtonProps) {
  const { top, right, bottom, left } = useSafeAreaInsets();
  const reducesMotion = useReducedMotion();
  const orientation = size.w > size.h ? 'landscape' : 'portrait';
  const rest = useExitRests()[orientation];
  const limits = exitLimits(size, { top, right, bottom, left }, EXIT_BUTTON_SIZE, EXIT_EDGE_MARGIN);
  const { x, y } = exitPoint(rest, limits);
  const [animatedPosition] = useState(() => new Animated.ValueXY({ x, y }));
  const [isDragged, setDragged] = useState(false);
  /** The place from which the current drag is measured. */
  const dragOrigin = useRef<Point>({ x, y });
  const isJustDropped = useRef(false);

  useEffect(() => {
    const isInPlace = dragOrigin.current.x === x && dragOrigin.current.y === y;
    if (isDragged || isInPlace) return;
    animatedPosition.stopAnimation();
    animatedPosition.setValue({ x, y });
    dragOrigin.current = { x, y };
  }, [animatedPosition, isDragged, x, y]);

  const pointAt = ({ dx, dy }: { dx: number; dy: number }) =>
    withinLimits({ x: dragOrigin.current.x + dx, y: dragOrigin.current.y + dy }, limits);
  const drag = {
    start() {
      animatedPosition.stopAnimation((now) => {
        dragOrigin.current = now;
      });
      setDragged(true);
      setHeld(true);
    },
    move(moved: { dx: number; dy: number }) {
      animatedPosition.setValue(pointAt(moved));
    },
    drop(moved: { dx: number; dy: number }) {
      const next = exitRestAt(pointAt(moved), limits, EXIT_BUTTON_SIZE);
      const target = exitPoint(next, limits);
      dragOrigin.current = target;
      setDragged(false);
      setHeld(false);
      // Browsers fire a click at the end of a drag.
      isJustDropped.current = true;
      setTimeout(() => {
        isJustDropped.current = false;
      });
      saveExitRest(orientation, next);
      if (reducesMotion) animatedPosition.setValue(target);
      else
        Animated.spring(animatedPosition, {
          toValue: target,
          bounciness: 0,
          speed: 18,
          useNativeDriver: false,
        }).start();
    },
  };
  const latestDrag = useRef(drag);
  latestDrag.current = drag;
  const [pan] = useState(() => {
    const isDrag = (_: unknown, { dx, dy }: { dx: number; dy: number }) =>
      Math.hypot(dx, dy) > EXIT_DRAG_SLOP;
    return PanResponder.create({
      onMoveShouldSetPanResponder: isDrag,
      onMoveShouldSetPanResponderCapture: isDrag,
      onPanResponderGrant: () => latestDrag.current.start(),
      onPanResponderMove: (_, moved) => latestDrag.current.move(moved),
      onPanResponderRelease: (_, moved) => latestDrag.current.drop(moved),
      onPanResponderTerminate: (_, moved) => latestDrag.current.drop(moved),
      onPanResponderTerminationRequest: () => false,
    });
  });

  return (
    <Animated.View
      {...pan.panHandlers}
      style={[styles.button, { transform: animatedPosition.getTranslateTransform() }]}
    >
      <PressArea
        accessibilityRole="button"
        accessibilityLabel={label}
        onPress={() => isJustDropped.current || onPress()}
        onPressIn={() => setHeld(true)}
        onPressOut={() => isDragged || setHeld(false)}
        style={[styles.touch, { opacity: isHeld ? 1 : EXIT_IDLE_OPACITY }]}
      >
        <View style={styles.disc}>
          <Ionicons name="contract-outline" size={17} color="#fff" />
        </View>
      </PressArea>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  button: { position: 'absolute', top: 0, left: 0, width: EXIT_BUTTON_SIZE, height: EXIT_BUTTON_SIZE },
  touch: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.35)',
  },
});
