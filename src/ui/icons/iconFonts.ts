import materialFile from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf';
import createIconSet from '@expo/vector-icons/createIconSet';
import IoniconsFont from '@expo/vector-icons/Ionicons';

/** The font has thousands more: their names alone would be a tenth of what a browser loads at first. */
const MaterialFont = createIconSet(
  { 'format-list-checks': 0xf0756, 'message-plus-outline': 0xf10bb },
  'material-community',
  materialFile,
);

export { IoniconsFont, MaterialFont };
export type IoniconsGlyph = keyof typeof IoniconsFont.glyphMap;
export type MaterialGlyph = keyof typeof MaterialFont.glyphMap;
