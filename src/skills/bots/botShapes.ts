/*
 * Holds path data for outlines and eyes, and picks a key of each table from an author's `shape`
 * and `expression`, with a default for values that the tables don't have.
 */
import type { BotAuthor } from '@/api/records/bot';

/** SVG paths in a view box of 100 × 100, to be filled. */
export const SHAPE_PATHS = {
  circle: 'M50 6A44 44 0 1 1 50 94A44 44 0 1 1 50 6Z',
  drop: 'M50 4C62 20 88 38 88 60A38 34 0 0 1 12 60C12 38 38 20 50 4Z',
  cloud: 'M28 88A22 22 0 0 1 14 50A20 20 0 0 1 32 26A24 24 0 0 1 72 28A20 20 0 0 1 88 52A21 21 0 0 1 72 88Z',
  hexagon:
    'M44 7Q50 4 56 7L86 24Q92 28 92 34V66Q92 72 86 76L56 93Q50 96 44 93L14 76Q8 72 8 66V34Q8 28 14 24Z',
  egg: 'M50 4C72 4 88 36 88 58A38 37 0 0 1 12 58C12 36 28 4 50 4Z',
  pill: 'M36 18H64A32 32 0 0 1 64 82H36A32 32 0 0 1 36 18Z',
  triangle: 'M40 12Q50 0 60 12L93 76Q98 92 82 92H18Q2 92 7 76Z',
  squircle: 'M50 6C84 6 94 16 94 50C94 84 84 94 50 94C16 94 6 84 6 50C6 16 16 6 50 6Z',
} as const;

/** SVG paths in the same view box, to be drawn as lines. */
export const EYE_PATHS = {
  upright: 'M37 44V58M63 44V58',
  dots: 'M37 51V51.1M63 51V51.1',
  lean_left: 'M34 44L40 58M60 44L66 58',
  lean_right: 'M40 44L34 58M66 44L60 58',
  smile: 'M30 54Q37 44 44 54M56 54Q63 44 70 54',
  wink: 'M37 44V58M56 52H70',
} as const;

/**
 * Taken from the table's keys, so a path added there is accepted by the type and the guard without
 * another edit.
 */
type ShapeName = keyof typeof SHAPE_PATHS;
type Expression = keyof typeof EYE_PATHS;

/**
 * `Object.hasOwn` leaves out inherited keys. With `in`, a name such as 'toString' would pass and
 * the lookup would yield a function instead of a path.
 */
const isShape = (name: unknown): name is ShapeName =>
  typeof name === 'string' && Object.hasOwn(SHAPE_PATHS, name);
const isExpression = (name: unknown): name is Expression =>
  typeof name === 'string' && Object.hasOwn(EYE_PATHS, name);

/**
 * The result can always be looked up in SHAPE_PATHS: 'egg' stays 'egg', while null, a missing
 * value or an unknown name gives 'circle'.
 */
export const shapeFor = ({ shape }: BotAuthor): ShapeName => (isShape(shape) ? shape : 'circle');
export const expressionFor = ({ expression }: BotAuthor): Expression =>
  isExpression(expression) ? expression : 'upright';
