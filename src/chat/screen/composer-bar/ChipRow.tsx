import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { changeDraft } from '@/chat/draft/draft';
import { useChat } from '@/chat/state/ChatContext';
import { SCENARIO_ICONS, scenarioCopy } from '@/composer/at-menu/scenarioModes';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { BotAvatar } from '@/skills/bots/BotAvatar';
import { skillIcon } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const MARK_SIZE = 18;

/** What was chosen for the next message: a scenario, a skill, bots and connectors. */
export function ChipRow() {
  const chat = useChat();
  const { colors } = useTheme();
  const language = useUiLanguage();
  const scenario = chat.draft.use((draft) => draft.scenario);
  const skill = chat.draft.use((draft) => draft.skill);
  const bots = chat.draft.use((draft) => draft.mentionBots);
  const connectors = chat.draft.use((draft) => draft.mentionChips);
  const without = <Item extends { id: string }>(items: readonly Item[], { id }: Item) =>
    items.filter((item) => item.id !== id);
  if (!scenario && !skill && !bots.length && !connectors.length) return null;
  return (
    <View style={styles.row}>
      {scenario && (
        <Chip
          name={scenarioCopy(scenario, language)?.label ?? ''}
          onRemove={() => changeDraft(chat, { scenario: null })}
        >
          <Ionicons name={SCENARIO_ICONS[scenario].icon} size={15} color={colors.selectedSub} />
        </Chip>
      )}
      {skill && (
        <Chip name={skill.name} onRemove={() => changeDraft(chat, { skill: null })}>
          <Ionicons name={skillIcon(skill.icon)} size={15} color={colors.selectedSub} />
        </Chip>
      )}
      {bots.map((bot) => (
        <Chip
          key={bot.id}
          name={bot.name}
          onRemove={() => changeDraft(chat, { mentionBots: without(bots, bot) })}
        >
          <BotAvatar bot={bot} size={MARK_SIZE} />
        </Chip>
      ))}
      {connectors.map((chip) => (
        <Chip
          key={chip.id}
          name={chip.name}
          onRemove={() => changeDraft(chat, { mentionChips: without(connectors, chip) })}
        >
          <ConnectorBrand
            brand={{ ...chip, color: chip.color ?? colors.selectedSub }}
            size={MARK_SIZE}
            radius={5}
          />
        </Chip>
      ))}
    </View>
  );
}

type ChipProps = { name: string; onRemove: () => void; children: ReactNode };

function Chip({ name, onRemove, children }: ChipProps) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const color = colors.selectedSub;
  return (
    <View style={[styles.chip, { backgroundColor: color + (scheme === 'dark' ? '2E' : '17') }]}>
      {children}
      <Text numberOfLines={1} style={[styles.name, { color }]}>
        {name}
      </Text>
      <Touchable
        accessibilityLabel={t('roomBots.removeMention', { name })}
        hitSlop={{ top: 7, bottom: 7, left: 4, right: 8 }}
        onPress={onRemove}
        style={({ pressed }) => [styles.remove, pressed && styles.pressed]}
      >
        <Ionicons name="close" size={14} color={`${color}99`} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  chip: {
    maxWidth: '100%',
    minHeight: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingLeft: 8,
    borderRadius: radius.pill,
  },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  remove: { alignSelf: 'stretch', justifyContent: 'center', paddingLeft: 1, paddingRight: 8 },
  pressed: { opacity: 0.5 },
});
