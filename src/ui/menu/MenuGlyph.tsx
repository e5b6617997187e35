import type { ColorValue } from 'react-native';
import { Ionicons, MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import type { MenuIcon } from '@/ui/icons/menuIcons';

type MenuGlyphProps = { icon: MenuIcon; size: number; color: ColorValue };

export const MenuGlyph = ({ icon, size, color }: MenuGlyphProps) =>
  typeof icon === 'string' ? (
    <Ionicons name={icon} size={size} color={color} />
  ) : (
    <MaterialCommunityIcons name={icon.mci} size={size} color={color} />
  );
