/*
 * Draws a skill's icon in the colour of its category on a rounded square. The outer component
 * takes the skill apart into strings and numbers, which the memoized inner one draws.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { skillTone } from './categories';
import { type Skill, skillIcon } from './skill';

type SkillTileProps = { skill: Pick<Skill, 'icon' | 'category'>; size?: number; radius?: number };

export const SkillTile = ({ skill: { icon, category }, size = 52, radius = 14 }: SkillTileProps) => (
  <Tile icon={icon ?? ''} category={category ?? ''} size={size} radius={radius} />
);

type TileProps = { icon: string; category: string; size: number; radius: number };

/**
 * `memo` compares props one by one, so a new skill object with the same icon and category causes
 * no new drawing. The theme is read inside and isn't part of that comparison.
 */
const Tile = memo(function Tile({ icon, category, size, radius }: TileProps) {
  const { colors, scheme } = useTheme();
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: radius,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: scheme === 'dark' ? colors.surfaceAlt : colors.surface,
      }}
    >
      <Ionicons name={skillIcon(icon)} size={Math.round(size * 0.48)} color={skillTone(category)} />
    </View>
  );
});
