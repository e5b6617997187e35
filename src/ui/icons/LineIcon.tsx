import { memo, useId } from 'react';
import { type ColorValue, type GestureResponderEvent, StyleSheet, type ViewProps } from 'react-native';
import Svg, { Circle, Ellipse, G, Line, Mask, Path, Polygon, Polyline, Rect } from 'react-native-svg';
import { LINE_ICONS, type LineIconName } from './lineIconDrawings';
import {
  isClosedShape,
  knockoutBase,
  type LineIconDrawing,
  type LineIconFill,
  type LineIconShape,
  lineStrokeWidth,
  outlineOf,
} from './lineIconShapes';

type LineIconProps = ViewProps & {
  name: LineIconName;
  size?: number;
  color?: ColorValue;
  /** In units of the 24 × 24 grid. */
  strokeWidth?: number;
  fill?: LineIconFill;
  onPress?: (event: GestureResponderEvent) => void;
};

type Stroke = { color: ColorValue; width: number };

const fillAll = () => true;

const strokeProps = ({ color, width }: Stroke, filled: boolean) =>
  ({
    stroke: color,
    strokeWidth: width,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
    fill: filled ? color : 'none',
  }) as const;

export const LineIcon = memo(function LineIcon({
  name,
  size = 24,
  color = '#000',
  strokeWidth = lineStrokeWidth(size),
  fill = 'line',
  style,
  ...others
}: LineIconProps) {
  // Typed as an object, because react-native-svg's web types don't accept this style.
  const root: object = { ...others, style: [styles.root, style] };
  const drawing: LineIconDrawing = LINE_ICONS[name];
  const stroke = { color, width: strokeWidth };
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" {...root}>
      {fill === 'line' ? (
        <Path d={outlineOf(drawing)} {...strokeProps(stroke, false)} />
      ) : fill === 'knockout' && drawing.length > 1 ? (
        <Knockout drawing={drawing} stroke={stroke} />
      ) : (
        <Shapes shapes={drawing} stroke={stroke} filled={fillAll} />
      )}
    </Svg>
  );
});

function Knockout({ drawing, stroke }: { drawing: LineIconDrawing; stroke: Stroke }) {
  const maskId = useId();
  const base = knockoutBase(drawing);
  return (
    <>
      <Mask id={maskId} maskUnits="userSpaceOnUse" x={0} y={0} width={24} height={24}>
        <Rect x={0} y={0} width={24} height={24} fill="white" />
        <Shapes
          shapes={drawing.filter((_, index) => index !== base)}
          stroke={{ color: 'black', width: stroke.width }}
          filled={isClosedShape}
        />
      </Mask>
      <G mask={`url(#${maskId})`}>
        <Shapes shapes={drawing.slice(base, base + 1)} stroke={stroke} filled={fillAll} />
      </G>
    </>
  );
}

type ShapesProps = { shapes: LineIconDrawing; stroke: Stroke; filled: (shape: LineIconShape) => boolean };

const Shapes = ({ shapes, stroke, filled }: ShapesProps) =>
  shapes.map((shape, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the shapes of a drawing never change places
    <Shape key={index} shape={shape} stroke={stroke} filled={filled(shape)} />
  ));

function Shape({ shape, stroke, filled }: { shape: LineIconShape; stroke: Stroke; filled: boolean }) {
  const [kind, geometry] = shape;
  const look = strokeProps(stroke, filled);
  switch (kind) {
    case 'path':
      return <Path {...geometry} {...look} />;
    case 'circle':
      return <Circle {...geometry} {...look} />;
    case 'ellipse':
      return <Ellipse {...geometry} {...look} />;
    case 'rect':
      return <Rect {...geometry} {...look} />;
    case 'line':
      return <Line {...geometry} {...look} />;
    case 'polyline':
      return <Polyline {...geometry} {...look} />;
    case 'polygon':
      return <Polygon {...geometry} {...look} />;
  }
}

// Browsers would shrink the icon beside a long text.
const styles = StyleSheet.create({ root: { flexShrink: 0 } });
