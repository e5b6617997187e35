import { useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder, Platform } from 'react-native';
import type { StagePoint } from './pictureMoves';

export type StageTouches = {
  isActive(): boolean;
  start(at: StagePoint, fingers: number): void;
  move(fingers: readonly StagePoint[]): void;
  /** Called when the last finger is lifted. `velocity` is in points per millisecond. */
  end(at: StagePoint, velocity: StagePoint): void;
  cancel(): void;
};

const keepStill = (event: { preventDefault(): void }) => event.preventDefault();

/** Browsers would scroll, select text, open a menu, or take the focus from the field in which the user types. */
const keepsTouches: object | false = Platform.OS === 'web' && {
  onContextMenu: keepStill,
  onMouseDown: keepStill,
};
export const touchStyle: object | false = Platform.OS === 'web' && {
  touchAction: 'none',
  userSelect: 'none',
};

export function useStageTouches(gestures: StageTouches, acceptsTouches: () => boolean) {
  const newest = useRef(acceptsTouches);
  newest.current = acceptsTouches;
  const [responder] = useState(() => {
    const isWanted = () => newest.current();
    let offset = { x: 0, y: 0 };
    const onStage = ({ pageX, pageY }: { pageX: number; pageY: number }) => ({
      x: pageX - offset.x,
      y: pageY - offset.y,
    });
    const fingersOf = ({ nativeEvent }: GestureResponderEvent) =>
      nativeEvent.touches.length ? nativeEvent.touches.map(onStage) : [onStage(nativeEvent)];
    return PanResponder.create({
      onStartShouldSetPanResponder: isWanted,
      onMoveShouldSetPanResponder: isWanted,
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
