/*
 * Draws one card of the library for a skill or a connector. The entry's `kind` selects the icon,
 * the texts and the pill. The main area opens the entry, while the pill offers one quick action:
 * adding or removing a skill, or starting a chat with a connector. The card keeps no state and
 * passes each tap to `actions`, so its look changes only with its props, the language or the
 * theme.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { connectorName, connectorTagline, skillDescription, skillName } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { EntryPill, EntryTexts, entryStyles } from '@/skills/EntryParts';
import type { ConnectorPlatform } from '@/skills/records/connectorRecords';
import { SkillTile } from '@/skills/records/SkillTile';
import { isMySkill, type Skill } from '@/skills/records/skill';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import type { LibraryEntry } from './catalogueSections';

/**
 * One object serves all rows. It has to stay the same between renders, or each row renders again
 * in spite of `memo`.
 */
export type LibraryActions = {
  open(entry: LibraryEntry): void;
  /**
   * `added` is the state wanted after the tap, not the present one.
   */
  setAdded(skill: Skill, added: boolean): void;
  startChat(connector: ConnectorPlatform): void;
};

/**
 * Shared by both kinds, so that their icons match in a list that mixes them.
 */
const ICON_SIZE = { size: 48, radius: 13 };

type LibraryRowProps = { entry: LibraryEntry; actions: LibraryActions };

/**
 * `memo` compares the two props by identity, so a row is skipped only if it gets the same entry
 * object as before. The pill is a sibling of the main touch area, not a child, so a tap on it
 * doesn't also open the entry.
 */
export const LibraryRow = memo(function LibraryRow({ entry, actions }: LibraryRowProps) {
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  const { language } = i18n;
  return (
    <View style={[entryStyles.card, pageCard(colors)]}>
      <Touchable
        onPress={() => actions.open(entry)}
        style={({ pressed }) => [entryStyles.main, pressed && entryStyles.pressed]}
      >
        {entry.kind === 'skill' ? (
          <>
            <View style={[entryStyles.rim, { borderColor: colors.border }]}>
              <SkillTile skill={entry.item} {...ICON_SIZE} />
            </View>
            <EntryTexts
              name={skillName(entry.item, language)}
              description={skillDescription(entry.item, language)}
              skill={entry.item}
            />
          </>
        ) : (
          <>
            <ConnectorBrand brand={entry.item} {...ICON_SIZE} />
            <EntryTexts
              name={connectorName(entry.item, language)}
              description={connectorTagline(entry.item, language)}
            />
          </>
        )}
      </Touchable>
      {entry.kind === 'skill' ? (
        <SkillPill skill={entry.item} actions={actions} />
      ) : (
        <ConnectorPill connector={entry.item} actions={actions} />
      )}
    </View>
  );
});

function SkillPill({ skill, actions }: { skill: Skill; actions: LibraryActions }) {
  const { t, i18n } = useTranslation();
  // Read from the record, so the pill changes once a new record arrives, not at the tap itself.
  // The visible text gives the state and the spoken label gives the action: an added skill shows
  // 'skills.added' but is announced with 'skills.removeTitle' and its name.
  const isAdded = isMySkill(skill);
  return (
    <Touchable
      once
      accessibilityLabel={`${t(isAdded ? 'skills.removeTitle' : 'skills.addTitle')} ${skillName(skill, i18n.language)}`}
      accessibilityState={{ selected: isAdded }}
      hitSlop={6}
      onPress={() => actions.setAdded(skill, !isAdded)}
    >
      <EntryPill text={t(isAdded ? 'skills.added' : 'skills.add')} isDimmed={isAdded} />
    </Touchable>
  );
}

/**
 * The label includes the connector's name, because the visible text is the same on each connector
 * card and a screen reader couldn't tell them apart.
 */
function ConnectorPill({ connector, actions }: { connector: ConnectorPlatform; actions: LibraryActions }) {
  const { t, i18n } = useTranslation();
  return (
    <Touchable
      accessibilityLabel={`${t('customize.use')} ${connectorName(connector, i18n.language)}`}
      hitSlop={6}
      onPress={() => actions.startChat(connector)}
    >
      <EntryPill text={t('customize.use')} />
    </Touchable>
  );
}
