/*
 * Lays out the "Today" tab as one scrolling column: entries that wait for the user, results, next
 * runs, then suggestion cards. It keeps no state of its own. The agenda and the cards are both
 * derived from `today.pulse` on each render, the tick marks come from `ticks`, and a pressed row
 * goes up through `onOpen` together with the name of its list.
 */
import type { ReactElement } from 'react';
import { type RefreshControlProps, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { useColumn } from '@/ui/layout/contentColumn';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { todayListStyles } from '../list/todayListStyles';
import { AgendaRow } from './AgendaRow';
import { SuggestionCard } from './SuggestionCard';
import {
  type AgendaEntry,
  type AgendaList,
  agendaOf,
  dateLine,
  isWritingCards,
  shownCards,
} from './todayPulse';
import { todayTexts } from './todayTexts';
import type { useTodayPulse } from './useTodayPulse';
import type { useTodoTicks } from './useTodoTicks';

type TodayTabProps = {
  /**
   * The hub calls both hooks and passes their results down, so waiting ticks belong to the hub and
   * don't depend on this tab being shown.
   */
  today: ReturnType<typeof useTodayPulse>;
  ticks: ReturnType<typeof useTodoTicks>;
  refreshControl: ReactElement<RefreshControlProps>;
  /**
   * The list matters because it decides the target: an entry in `needs` leads to the page where it
   * waits, one in `items` to its chat, one in `upcoming` to the routine.
   */
  onOpen: (entry: AgendaEntry, list: AgendaList) => void;
};

export function TodayTab({ today, ticks, refreshControl, onOpen }: TodayTabProps) {
  const { t, i18n } = useTranslation();
  const copy = useCopy(todayTexts);
  const { colors } = useTheme();
  const listStyles = todayListStyles(colors);
  const column = useColumn();
  const { bottom } = useSafeAreaInsets();
  // `hasFailed` is set only while there is no pulse at all, so after a failed reload the old
  // agenda stays without an error above it.
  const { pulse, isLoading, hasFailed, dismissCard, dismissWaitingEntry } = today;
  // Works before the pulse has loaded, too: the lists are then empty and `isEmpty` is true, which
  // puts the date at the top.
  const { needs, items, upcoming, quiet, isEmpty } = agendaOf(pulse);
  const cards = shownCards(pulse);
  // Stands above the cards; without an agenda, at the top of the page, even before the cards have loaded.
  const date = <Text style={[listStyles.section, styles.date]}>{dateLine(new Date(), i18n.language)}</Text>;

  const section = (title: string) => (
    <Text accessibilityRole="header" aria-level={2} style={listStyles.section}>
      {title}
    </Text>
  );
  // Gives `false` for an empty list, which React renders as nothing. Only rows in `needs` get
  // `onDismiss`; results and next runs can't be dismissed here.
  const rows = (entries: readonly AgendaEntry[], list: AgendaList) =>
    entries.length > 0 && (
      <View style={[styles.list, pageCard(colors)]}>
        {entries.map((entry, index) => (
          <AgendaRow
            key={entry.id}
            entry={entry}
            list={list}
            first={index === 0}
            onPress={() => onOpen(entry, list)}
            onDismiss={list === 'needs' ? () => dismissWaitingEntry(entry) : undefined}
          />
        ))}
      </View>
    );

  // The heading for updates also appears when there are only quiet runs: with no items and `quiet`
  // 3, it stands above the line with the count. The empty note needs a loaded pulse that is no
  // longer generating, so it shows neither during the first load nor after that load has failed.
  // The bottom padding adds the safe area: an inset of 34 gives 58.
  return (
    <ScrollView
      refreshControl={refreshControl}
      contentContainerStyle={[listStyles.content, column, { paddingBottom: bottom + 24 }]}
    >
      {isEmpty && date}
      {isLoading && <Spinner style={styles.spinner} />}
      {hasFailed && (
        <SettingsFeedback
          error={t('common.loadFailed')}
          retrying={today.refreshing}
          onRetry={today.refresh}
        />
      )}
      {needs.length > 0 && section(t('routines.needs_user'))}
      {rows(needs, 'needs')}
      {(items.length > 0 || quiet > 0) && section(copy.updates)}
      {rows(items, 'items')}
      {quiet > 0 && <Text style={[listStyles.line, styles.aside]}>{copy.quiet(quiet)}</Text>}
      {upcoming.length > 0 && section(copy.upNext)}
      {rows(upcoming, 'upcoming')}
      {!isEmpty && cards.length > 0 && date}
      {isWritingCards(pulse) && <Text style={[listStyles.line, styles.aside]}>{copy.generating}</Text>}
      {cards.map((card) => (
        <SuggestionCard
          key={card.id}
          card={card}
          ticked={ticks.ticked.has(card.id)}
          onTick={ticks.toggle}
          onDismiss={dismissCard}
        />
      ))}
      {pulse && !pulse.generating && isEmpty && cards.length === 0 && (
        <EmptyNote title={copy.empty} text={copy.emptyHint} />
      )}
    </ScrollView>
  );
}

/**
 * The list hides its overflow so that the rows are clipped to the rounded corners.
 */
const styles = StyleSheet.create({
  date: { marginTop: 8 },
  spinner: { paddingVertical: 24 },
  list: { borderRadius: radius.xl, overflow: 'hidden' },
  aside: { marginHorizontal: 4 },
});
