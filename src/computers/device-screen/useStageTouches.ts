import { useState } from 'react';
import { type GestureResponderEvent, PanResponder, Platform } from 'react-native';
import type { StageGestures } from './stageGestures';

const keepStill = (event: { preventDefault(): void }) => event.preventDefault();

/** A browser would scroll, select, open its menu, or take the focus from the field where somebody types. */
const keepsTouches: object | false = Platform.OS === 'web' && {
  onContextMenu: keepStill,
  onMouseDown: keepStill,
};
export const touchStyle: object | false = Platform.OS === 'web' && {
  touchAction: 'none',
  userSelect: 'none',
};

/** Hands the touches of a view to its gestures, in points of the view. `takes`: whether it wants them now. */
export function useStageTouches(gestures: StageGestures, takes: () => boolean) {
  const [responder] = useState(() => {
    let offset = { x: 0, y: 0 };
    const onStage = ({ pageX, pageY }: { pageX: number; pageY: number }) => ({
      x: pageX - offset.x,
      y: pageY - offset.y,
    });
    const fingersOf = ({ nativeEvent }: GestureResponderEvent) =>
      nativeEvent.touches.length ? nativeEvent.touches.map(onStage) : [onStage(nativeEvent)];
    return PanResponder.create({
      onStartShouldSetPanResponder: takes,
      onMoveShouldSetPanResponder: takes,
      onPanResponderTerminationRequest: () => !gestures.isActive(),
      onShouldBlockNativeResponder: () => true,
      onPanResponderGrant(event) {
        const { pageX, pageY, locationX, locationY } = event.nativeEvent;
        offset = { x: pageX - locationX, y: pageY - locationY };
        gestures.start({ x: locationX, y: locationY }, event.nativeEvent.touches.length);
      },
      onPanResponderMove: (event) => gestures.move(fingersOf(event)),
      onPanResponderRelease: (event, { vx, vy }) =>
        gestures.end(onStage(event.nativeEvent), { x: vx, y: vy }),
      onPanResponderTerminate: gestures.cancel,
    });
  });
  return { ...responder.panHandlers, ...keepsTouches };
}
