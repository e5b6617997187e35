/*
 * Turns the chips of a message into a wrapping row of icons with names, and draws nothing for an
 * empty list. A scenario takes its icon and colour from a table and its words from the interface
 * language. The other kinds show the name they carry and lead to a page when they have an id. Both
 * ways end in the same labelled frame, which becomes a button only if it is given a press handler.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SCENARIO_MARKS, scenarioCopy } from '@/composer/at-menu/scenarioModes';
import { useUiLanguage } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { skillIcon } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { MessageChip } from './messageChips';

/** The scenario, skill and connectors that a message was sent with. */
export const MessageChips = ({ chips }: { chips: readonly MessageChip[] }) =>
  chips.length > 0 && (
    <View style={styles.row}>
      {chips.map((chip) => (
        <Chip key={`${chip.kind} ${'id' in chip ? chip.id : ''}`} chip={chip} />
      ))}
    </View>
  );

function Chip({ chip }: { chip: MessageChip }) {
  const language = useUiLanguage();
  const { colors } = useTheme();
  if (chip.kind === 'scenario') {
    const { icon, color } = SCENARIO_MARKS[chip.scenario];
    // A scenario without wording for this language gets an empty label, so that only its coloured
    // box shows.
    return (
      <Labelled label={scenarioCopy(chip.scenario, language)?.label ?? ''}>
        <View style={[styles.box, { backgroundColor: color }]}>
          <Ionicons name={icon} size={12} color="#fff" />
        </View>
      </Labelled>
    );
  }
  // The kind is the first part of the path, and the id is encoded so that it stays one segment: a
  // skill with the id "a/b" opens /skill/a%2Fb. Without an id there is no page to lead to. An
  // empty id leaves '' here, which `open || undefined` below turns into no handler.
  const open = chip.id && (() => router.push(asHref(`/${chip.kind}/${encodeURIComponent(chip.id ?? '')}`)));
  return (
    <Labelled label={chip.name} onPress={open || undefined}>
      {chip.kind === 'skill' ? (
        <Ionicons name={skillIcon(chip.icon)} size={16} color={colors.text} />
      ) : (
        <ConnectorBrand
          brand={{ ...chip.brand, color: chip.brand.color ?? colors.textDim }}
          size={20}
          radius={5}
        />
      )}
    </Labelled>
  );
}

type LabelledProps = { label: string; onPress?: () => void; children: ReactNode };

function Labelled({ label, onPress, children }: LabelledProps) {
  const { colors } = useTheme();
  const content = (
    <>
      {children}
      <Text numberOfLines={1} style={[styles.label, { color: colors.text }]}>
        {label}
      </Text>
    </>
  );
  // Both forms share one style, so a chip looks the same whether or not it can be pressed. Only
  // the pressable one extends its touch area, by 10 on each side.
  if (!onPress) return <View style={styles.chip}>{content}</View>;
  return (
    <Touchable hitSlop={10} accessibilityLabel={label} onPress={onPress} style={styles.chip}>
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.md, rowGap: space.xs, paddingVertical: 2 },
  chip: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  box: { width: 20, height: 20, borderRadius: 5, alignItems: 'center', justifyContent: 'center' },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
