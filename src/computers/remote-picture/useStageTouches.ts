import { useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder, Platform } from 'react-native';
import type { StagePoint } from './pictureMoves';

/** Receives the touches of one gesture, from the first finger to the last. */
export type StageTouches = {
  /** Whether a gesture is under way, which parent views must not take over. */
  isActive(): boolean;
  start(at: StagePoint, fingers: number): void;
  move(fingers: readonly StagePoint[]): void;
  /** Called when the last finger is lifted. `velocity` is in points per millisecond. */
  end(at: StagePoint, velocity: StagePoint): void;
  cancel(): void;
};

const preventDefault = (event: { preventDefault(): void }) => event.preventDefault();

/** Browsers would open a menu, or take the focus from the field in which the user types. */
const webHandlers: object | false = Platform.OS === 'web' && {
  onContextMenu: preventDefault,
  onMouseDown: preventDefault,
};
/** Browsers would scroll or select text. */
export const touchStyle: object | false = Platform.OS === 'web' && {
  touchAction: 'none',
  userSelect: 'none',
};

export function useStageTouches(gestures: StageTouches, acceptsTouches: () => boolean) {
  const latestAcceptsTouches = useRef(acceptsTouches);
  latestAcceptsTouches.current = acceptsTouches;
  const [responder] = useState(() => {
    const isWanted = () => latestAcceptsTouches.current();
    /** Where the stage is on the page. */
    let stageOffset = { x: 0, y: 0 };
    const stagePoint = ({ pageX, pageY }: { pageX: number; pageY: number }) => ({
      x: pageX - stageOffset.x,
      y: pageY - stageOffset.y,
    });
    const fingersOf = ({ nativeEvent }: GestureResponderEvent) =>
      nativeEvent.touches.length ? nativeEvent.touches.map(stagePoint) : [stagePoint(nativeEvent)];
    return PanResponder.create({
      onStartShouldSetPanResponder: isWanted,
      onMoveShouldSetPanResponder: isWanted,
      onPanResponderTerminationRequest: () => !gestures.isActive(),
      onShouldBlockNativeResponder: () => true,
      onPanResponderGrant(event) {
        const { pageX, pageY, locationX, locationY } = event.nativeEvent;
        stageOffset = { x: pageX - locationX, y: pageY - locationY };
        gestures.start({ x: locationX, y: locationY }, event.nativeEvent.touches.length);
      },
      onPanResponderMove: (event) => gestures.move(fingersOf(event)),
      onPanResponderRelease: (event, { vx, vy }) =>
        gestures.end(stagePoint(event.nativeEvent), { x: vx, y: vy }),
      onPanResponderTerminate: gestures.cancel,
    });
  });
  return { ...responder.panHandlers, ...webHandlers };
}
