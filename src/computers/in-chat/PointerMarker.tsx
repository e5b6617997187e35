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
  picture: Size;
  stage: Size;
};

export function PointerMarker({ frame, coordinates, picture, stage }: PointerMarkerProps) {
  const start = pointerStart(frame);
  const scale = Math.min(stage.width / picture.width, stage.height / picture.height);
  if (!start || !scale) return null;
  const box = { width: picture.width * scale, height: picture.height * scale };
  const placed = ({ x, y }: { x: number; y: number }) => ({
    x: (stage.width - box.width) / 2 + (x / coordinates.width) * box.width,
    y: (stage.height - box.height) / 2 + (y / coordinates.height) * box.height,
  });
  const from = placed(start);
  const end = dragEnd(frame);
  const to = end && placed(end);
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
