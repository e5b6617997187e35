/*
 * Lists computers as checkboxes that decide which of them the members of a chat may use. The rows
 * arrive prepared, each with its name and state, and a press only reports the id, so the parent
 * changes the choice and passes new rows.
 */
import { StyleSheet, View } from 'react-native';
import { CloudGlyph, DeviceGlyph } from '@/computers/ComputerGlyphs';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelGroup } from '../parts/PanelGroup';
import { usePanelTexts } from '../texts/usePanelTexts';
import { Checkmark } from './FriendLine';
import type { ComputerRow } from './memberComputers';

type ShareComputersProps = {
  rows: readonly ComputerRow[];
  /**
   * Applies to all rows at once: AddPeopleSheet sets it while a change to the shared computers is
   * being saved.
   */
  disabled: boolean;
  onToggle: (id: string) => void;
};

export function ShareComputers({ rows, disabled, onToggle }: ShareComputersProps) {
  const texts = usePanelTexts();
  return (
    <PanelGroup title={texts.computersSection} note={texts.computersHint}>
      {rows.map((row) => (
        <Computer key={row.id} row={row} disabled={disabled} onPress={() => onToggle(row.id)} />
      ))}
    </PanelGroup>
  );
}

type ComputerProps = { row: ComputerRow; disabled: boolean; onPress: () => void };

/**
 * An offline computer is dimmed but can still be toggled, as only `disabled` blocks the press. Its
 * label spells out the offline state, because the label stands in for the texts inside the row
 * when a screen reader reads it.
 */
function Computer({ row: { name, online, isCloud, isShared }, disabled, onPress }: ComputerProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  // `knockout` is the background colour of the box in PanelGroup, which these rows lie on.
  const glyphProps = { size: 24, online, color: online ? colors.text : colors.textDim, knockout: colors.bg };
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={online ? name : `${name} · ${texts.computerOffline}`}
      accessibilityState={{ checked: isShared, disabled }}
      disabled={disabled}
      onPress={onPress}
      style={styles.row}
    >
      {isCloud ? <CloudGlyph {...glyphProps} /> : <DeviceGlyph {...glyphProps} away={!online} />}
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: glyphProps.color }]}>
          {name}
        </Text>
        {!online && <Text style={[styles.subtitle, { color: colors.textDim }]}>{texts.computerOffline}</Text>}
      </View>
      <Checkmark isPicked={isShared} />
    </Touchable>
  );
}

/**
 * The outline is drawn inwards, because the surrounding group clips its overflow.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
    paddingRight: 4,
    paddingVertical: 8,
    outlineOffset: -2,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  subtitle: { fontSize: 13, lineHeight: 18 },
});
