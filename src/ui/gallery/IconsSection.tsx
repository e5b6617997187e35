/*
 * Shows icons at several sizes, the glyphs, the connector marks and the full set of line icons.
 * The two long lists are built once, when the module loads, from the keys of the icon tables, so a
 * name added to a table appears here without an edit.
 */
import { StyleSheet, View } from 'react-native';
import { AppStoreIcon } from '@/ui/icons/AppStoreIcon';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { GLYPHS } from '@/ui/icons/glyphs';
import { type IconName, Ionicons, MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import { IONICON_LINE } from '@/ui/icons/lineIconNames';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Sample } from './Sample';

/**
 * `Object.keys` returns plain strings, and this guard lets `filter` narrow them to `IconName`,
 * which the `name` prop needs. It accepts a name found in either table.
 */
const isIconName = (name: string): name is IconName => name in IONICON_LINE || name in GLYPHS;
const LINE_ICON_NAMES = Object.keys(IONICON_LINE).filter(isIconName);
/**
 * Built separately from the line icons, so a name present in both tables would show up in both
 * samples.
 */
const GLYPH_NAMES = Object.keys(GLYPHS).filter(isIconName);

/**
 * A square path inside a 24-unit drawing: from (4, 4), 16 across, 16 down and 16 back, which
 * leaves a margin of 4 on each side.
 */
const SQUARE_LOGO = { body: '<path d="M4 4h16v16h-16z" fill="#ffffff"/>' };
/**
 * Holds a script element instead of a shape, to show what `ConnectorBrand` draws for such a body.
 * The brand that uses it also carries the letter W.
 */
const REFUSED_LOGO = { body: '<script>1</script>' };

export function IconsSection() {
  const { colors } = useTheme();
  return (
    <>
      <Sample title="Every size has the same stroke" row>
        {[12, 16, 20, 24, 36, 48].map((size) => (
          <Ionicons key={size} name="settings-outline" size={size} color={colors.text} />
        ))}
        {[16, 24, 48].map((size) => (
          <Ionicons key={size} name="checkmark-circle" size={size} color={colors.success} />
        ))}
      </Sample>
      <Sample title="Without a line icon, and marks of our own" row>
        {GLYPH_NAMES.map((name) => (
          <Ionicons key={name} name={name} size={24} color={colors.text} />
        ))}
        <MaterialCommunityIcons name="pin-off-outline" size={24} color={colors.text} />
        <Ionicons name="lucide:brain" size={24} color={colors.text} />
        <AppStoreIcon color={colors.text} />
      </Sample>
      <Sample title="Connectors" row>
        <ConnectorBrand brand={{ color: '#1d7a5f', mono: 'M', logo: SQUARE_LOGO }} />
        <ConnectorBrand brand={{ color: '#8a4fbf', mono: 'W', logo: REFUSED_LOGO }} />
        <ConnectorBrand brand={{ color: '#c2410c', mono: 'Ab' }} size={48} />
        <ConnectorBrand brand={{ color: '#256abf', mono: 'Z' }} size={22} radius={6} />
      </Sample>
      <Sample title="All line icons">
        <View style={styles.icons}>
          {LINE_ICON_NAMES.map((name) => (
            <Ionicons key={name} name={name} size={22} color={colors.text} />
          ))}
        </View>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({ icons: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 } });
