/*
 * Lays out the theme for inspection: text styles, shared styles and colour tables. Text styles and
 * colours are listed by walking the theme objects, so new entries appear by themselves, while the
 * shared styles are written out by hand and need a line here when one is added.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { botTones, pageSurfaces } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Sample } from './Sample';

/**
 * Each text sample prints its style's name, Latin and Chinese letters together, and the font size,
 * all in that style. A `body` style of size 16 would read "body 纳沃 16".
 */
export function LooksSection() {
  const { colors, font, ui } = useTheme();
  return (
    <>
      <Sample title="Text styles">
        {Object.entries(font).map(([name, style]) => (
          <Text key={name} style={style}>
            {name} 纳沃 {style.fontSize}
          </Text>
        ))}
      </Sample>
      <Sample title="Shared styles">
        <View style={styles.stack}>
          <View style={ui.card}>
            <Text style={font.body}>card</Text>
          </View>
          <View style={ui.btnPrimary}>
            <Text style={ui.btnPrimaryText}>btnPrimary</Text>
          </View>
          <View style={ui.btnGhost}>
            <Text style={ui.btnGhostText}>btnGhost</Text>
          </View>
          <Text style={ui.link}>link</Text>
          <Text style={ui.error}>error</Text>
          <Text style={ui.notice}>notice</Text>
        </View>
      </Sample>
      <Sample title="Colours">
        <Swatches colors={colors} />
      </Sample>
      <Sample title="Surfaces of a page">
        <Swatches colors={pageSurfaces(colors)} />
      </Sample>
      <Sample title="Bots">
        <Swatches colors={botTones} />
      </Sample>
    </>
  );
}

/**
 * Draws a labelled block for each entry of the given table. The `scheme` entry is left out, so its
 * value is never used as a background colour.
 */
function Swatches({ colors }: { colors: Readonly<Record<string, string>> }) {
  // The theme's own colours are renamed because the `colors` prop already has that name. They
  // supply only the border, which therefore stays the same whichever table is drawn.
  const { colors: theme, font } = useTheme();
  return (
    <View style={styles.swatches}>
      {Object.entries(colors)
        .filter(([name]) => name !== 'scheme')
        .map(([name, color]) => (
          <View key={name} style={styles.swatch}>
            <View style={[styles.colour, { backgroundColor: color, borderColor: theme.borderHi }]} />
            <Text style={font.caption}>{name}</Text>
          </View>
        ))}
    </View>
  );
}

/**
 * The fixed swatch width lines the blocks up in columns when they wrap, however long their names
 * are. The thin border keeps a block visible when its colour matches the page behind it.
 */
const styles = StyleSheet.create({
  stack: { gap: space.md },
  swatches: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  swatch: { width: 104, gap: space.xs },
  colour: { height: 36, borderRadius: radius.sm, borderWidth: StyleSheet.hairlineWidth },
});
