/*
 * Draws an overlay on the stage that marks a step's start with a ring and, for a drag, adds a line
 * to a dot at its end. Points arrive in the step's own coordinates and are mapped onto the picture
 * as it is fitted and centred in the stage. The overlay takes no touches, so they reach what lies
 * below.
 */
import { StyleSheet } from 'react-native';
import Svg, { Circle, Line } from 'react-native-svg';
import type { ComputerFrame } from './computerUseStore';
import { dragEnd, pointerStart } from './pointer';

const DARK = '#15151A';
const LIGHT = '#FFFFFF';

type Size = { readonly width: number; readonly height: number };
type PointerMarkerProps = {
  frame: ComputerFrame;
  /** Size of the picture to which the step's coordinates refer. */
  coordinates: Size;
  /** Size of the shown picture, which is centred in the stage. */
  picture: Size;
  stage: Size;
};

/** Shows where the assistant clicks or drags. */
export function PointerMarker({ frame, coordinates, picture, stage }: PointerMarkerProps) {
  const start = pointerStart(frame);
  // The smaller ratio fits the whole picture without cropping: 200 by 100 in a stage of 400 by 400
  // gives min(2, 4) = 2, so it shows as 400 by 200 with 100 free above and below.
  const scale = Math.min(stage.width / picture.width, stage.height / picture.height);
  // A stage of size 0 gives a scale of 0, and there is nothing to draw on.
  if (!start || !scale) return null;
  const shown = { width: picture.width * scale, height: picture.height * scale };
  // Goes through shares of the picture, because the step's coordinates may have another size. In
  // the example above, (50, 25) of 100 by 50 lands at (200, 200).
  const toStage = ({ x, y }: { x: number; y: number }) => ({
    x: (stage.width - shown.width) / 2 + (x / coordinates.width) * shown.width,
    y: (stage.height - shown.height) / 2 + (y / coordinates.height) * shown.height,
  });
  const from = toStage(start);
  const end = dragEnd(frame);
  const to = end && toStage(end);
  const line = to && { x1: from.x, y1: from.y, x2: to.x, y2: to.y };
  return (
    <Svg pointerEvents="none" width={stage.width} height={stage.height} style={StyleSheet.absoluteFill}>
      {line && <Line {...line} stroke={LIGHT} strokeWidth={4} />}
      {line && <Line {...line} stroke={DARK} strokeWidth={2} />}
      {to && <Circle cx={to.x} cy={to.y} r={4} fill={DARK} stroke={LIGHT} strokeWidth={2} />}
      <Circle
        cx={from.x}
        cy={from.y}
        r={12}
        fill="#000000"
        fillOpacity={0.12}
        stroke={LIGHT}
        strokeWidth={4}
      />
      <Circle cx={from.x} cy={from.y} r={12} fill="none" stroke={DARK} strokeWidth={2} />
    </Svg>
  );
}
