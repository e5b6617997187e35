import { memo } from 'react';
import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { REPLY_GLYPHS, type ReplyGlyph } from './replyGlyphs';

export type ReplyIconName = 'copy' | 'check' | 'retry' | 'share' | 'branch' | 'credits' | 'up' | 'down';

type ReplyIconProps = {
  name: ReplyIconName;
  color: ColorValue;
  size?: number;
  filled?: boolean;
};

const isThumb = (name: ReplyIconName): name is 'up' | 'down' => name === 'up' || name === 'down';

function glyphOf(name: ReplyIconName, filled: boolean): ReplyGlyph {
  if (!isThumb(name)) return REPLY_GLYPHS[name];
  return filled ? REPLY_GLYPHS.solidThumb : REPLY_GLYPHS.thumb;
}

export const ReplyIcon = memo(function ReplyIcon({ name, color, size = 18, filled = false }: ReplyIconProps) {
  const { lines, solid, flat } = glyphOf(name, filled);
  const flip = name === 'down' && { transform: 'matrix(1 0 0 -1 0 20)' };
  const line = { stroke: color, strokeWidth: 1.3, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 20 20" fill="none">
      {lines && <Path d={lines} fill="none" {...line} {...flip} />}
      {solid && <Path d={solid} fill={color} {...line} {...flip} />}
      {flat && <Path d={flat} fill={color} {...flip} />}
    </Svg>
  );
});
