/*
 * Draws an assistant's face from a shape, a colour and a pair of eyes, alone or as two overlapping
 * faces.
 */
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import type { BotAuthor } from '@/api/records/bot';
import { botTones } from '@/ui/theme/palettes';
import { EYE_PATHS, expressionFor, SHAPE_PATHS, shapeFor } from './botShapes';

/**
 * `Object.hasOwn` rejects inherited names such as `toString`, which `in` would accept. Colours
 * that fail here are drawn in slate.
 */
const isTone = (color: unknown): color is keyof typeof botTones =>
  typeof color === 'string' && Object.hasOwn(botTones, color);

/**
 * The drawing is 100 units wide, so `200 / size` units are 2 pixels. At size 32 the minimum of 10
 * units wins and gives 3.2 pixels; at size 16 the eyes get 12.5 units, which keeps them 2 pixels
 * thick.
 */
export function BotAvatar({ bot, size = 32 }: { bot: BotAuthor; size?: number }) {
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 100 100">
      <Path d={SHAPE_PATHS[shapeFor(bot)]} fill={botTones[isTone(bot.color) ? bot.color : 'slate']} />
      <Path
        d={EYE_PATHS[expressionFor(bot)]}
        fill="none"
        stroke="#ffffff"
        strokeWidth={Math.max(10, 200 / size)}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

type BotAvatarsProps = { bots: readonly BotAuthor[]; size?: number; max?: number };

/**
 * The box fits exactly two faces, so a larger `max` has no effect. At size 24 it is 34.8 by 27.6,
 * and the second face starts at 10.8 and 3.6. A single face keeps the same box.
 */
export function BotAvatars({ bots, size = 24, max = 2 }: BotAvatarsProps) {
  return (
    <View style={{ width: 1.45 * size, height: 1.15 * size }}>
      {bots.slice(0, Math.min(max, 2)).map((bot, index) => (
        <View
          key={bot.id ?? index}
          style={{ position: 'absolute', left: 0.45 * size * index, top: 0.15 * size * index }}
        >
          <BotAvatar bot={bot} size={size} />
        </View>
      ))}
    </View>
  );
}
