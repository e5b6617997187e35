/*
 * Draws the bots and chips of a message as a wrapping row of icons with labels, bots first.
 * Everything ends in one component that is a button if it gets an action and a plain view if not.
 * Bots and scenarios get no action; a skill or connector gets one only if it has an id, and then
 * opens its own page.
 */
import type { ReactNode } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import type { Bot } from '@/api/records/bot';
import type { MessageChip } from '@/chat/state/messageChips';
import { SCENARIO_ICONS, scenarioCopy } from '@/composer/at-menu/scenarioModes';
import { useUiLanguage } from '@/i18n/translation';
import { encodeUriPart } from '@/lib/uriPart';
import { pushPage } from '@/navigation/openRoutes';
import { BotAvatar } from '@/skills/bots/BotAvatar';
import { skillIcon } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type MessageChipsProps = {
  chips: readonly MessageChip[];
  bots: readonly Bot[];
  /**
   * Colours the labels and the skill icons; without it they take the theme's text colour.
   */
  color?: ColorValue;
};

/**
 * Gives false if both lists are empty, so that no padded, empty row takes up space. The 'bot '
 * prefix keeps the key of a bot apart from that of a chip with the same id.
 */
export const MessageChips = ({ chips, bots, color }: MessageChipsProps) =>
  (chips.length > 0 || bots.length > 0) && (
    <View style={styles.row}>
      {bots.map((bot) => (
        <IconWithLabel key={`bot ${bot.id}`} label={bot.name ?? ''} color={color}>
          <BotAvatar bot={bot} size={20} />
        </IconWithLabel>
      ))}
      {chips.map((chip) => (
        <Chip key={`${chip.kind} ${'id' in chip ? chip.id : ''}`} chip={chip} color={color} />
      ))}
    </View>
  );

/**
 * `color` is renamed, because a scenario has a colour of its own for the box behind its icon.
 */
function Chip({ chip, color: labelColor }: { chip: MessageChip; color?: ColorValue }) {
  const language = useUiLanguage();
  const { colors } = useTheme();
  if (chip.kind === 'scenario') {
    const { icon, color } = SCENARIO_ICONS[chip.scenario];
    return (
      <IconWithLabel label={scenarioCopy(chip.scenario, language)?.label ?? ''} color={labelColor}>
        <View style={[styles.box, { backgroundColor: color }]}>
          <Ionicons name={icon} size={12} color="#fff" />
        </View>
      </IconWithLabel>
    );
  }
  // Scenarios have returned above, so the type is now narrowed to chips that have a `name` and an
  // `id` field.
  const { kind, id } = chip;
  // Kind 'skill' with id 'x1' opens '/skill/x1'. An empty or missing id leaves `open` undefined,
  // which makes the chip a plain view.
  const open = id ? () => pushPage(`/${kind}/${encodeUriPart(id)}`) : undefined;
  return (
    <IconWithLabel label={chip.name} color={labelColor} onPress={open}>
      {chip.kind === 'skill' ? (
        <Ionicons name={skillIcon(chip.icon)} size={16} color={labelColor ?? colors.text} />
      ) : (
        <ConnectorBrand
          brand={{ ...chip.brand, color: chip.brand.color ?? colors.textDim }}
          size={20}
          radius={5}
        />
      )}
    </IconWithLabel>
  );
}

type IconWithLabelProps = { label: string; color?: ColorValue; onPress?: () => void; children: ReactNode };

function IconWithLabel({ label, color, onPress, children }: IconWithLabelProps) {
  const { colors } = useTheme();
  const content = (
    <>
      {children}
      <Text numberOfLines={1} style={[styles.label, { color: color ?? colors.text }]}>
        {label}
      </Text>
    </>
  );
  // Without an action there is no Touchable, so the chip isn't presented as something to press.
  // With one, the slop of 10 on both sides of a 20 high line gives about 40 to touch.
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
