import IoniconsFont from '@expo/vector-icons/Ionicons';
import MaterialFont from '@expo/vector-icons/MaterialCommunityIcons';

export { IoniconsFont, MaterialFont };
export type IoniconsGlyph = keyof typeof IoniconsFont.glyphMap;
export type MaterialGlyph = keyof typeof MaterialFont.glyphMap;
