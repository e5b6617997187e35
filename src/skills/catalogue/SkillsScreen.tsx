/*
 * Shows skills and connectors in one virtualized list below a search field, tabs and filter chips.
 * The route's parameters go into `useCatalogueView`, and `useCatalogueData` turns that view into
 * cells with their loading and failure states. The header, tabs, chips and headings change the
 * view, and the cells follow from it. Taps on rows go through one stable `actions` object.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect, useMemo, useRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { FailureBar } from '@/skills/FailureBar';
import { openConnectorPage, openSkillPage } from '@/skills/openPages';
import { prefillSkill } from '@/skills/skillQueries';
import { useAddSkill } from '@/skills/useAddSkill';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { CARD_GAP, CardGap } from '@/ui/list/RowGap';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { ListPage } from '@/ui/pages/ListPage';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { space } from '@/ui/theme/scales';
import { CatalogueChips } from './CatalogueChips';
import { CatalogueHeader } from './CatalogueHeader';
import { type CatalogueCell, SCOPES, type Scope } from './catalogueSections';
import { type LibraryActions, LibraryRow } from './LibraryRow';
import { SectionHeading } from './SectionHeading';
import { useCatalogueData } from './useCatalogueData';
import { useCatalogueView } from './useCatalogueView';

/**
 * Plain text from the route, so `scope` may hold a word that isn't a tab.
 */
type ScopeParams = { scope?: string; scopeNonce?: string };

/**
 * The user's id is the `key`, so another user gets a freshly mounted page and doesn't inherit the
 * previous one's tab, search text or scroll position.
 */
export function SkillsScreen() {
  const { scope, scopeNonce } = useLocalSearchParams<ScopeParams>();
  const scopeParams = { scope, scopeNonce };
  return (
    <SignedInPage>{({ id }) => <SkillsAndConnectors key={id} ownerId={id} {...scopeParams} />}</SignedInPage>
  );
}

const SCOPE_LABELS: Readonly<Record<Scope, TextKey>> = {
  all: 'customize.scopeAll',
  skills: 'customize.scopeSkills',
  connectors: 'customize.scopeConnectors',
  favorites: 'customize.scopeFavorites',
};

/**
 * The search is checked first, because with a query an empty list means no match on whichever tab.
 * Favorites with a query give 'search.none', and without one 'customize.emptyMine'. The tabs 'all'
 * and 'skills' share the last text.
 */
const emptyText = (scope: Scope, isSearching: boolean): TextKey => {
  if (isSearching) return 'search.none';
  if (scope === 'favorites') return 'customize.emptyMine';
  return scope === 'connectors' ? 'connectors.emptyCatalog' : 'skills.none';
};

function SkillsAndConnectors({ ownerId, ...scopeParams }: ScopeParams & { ownerId: string }) {
  const { t } = useTranslation();
  // Added to the list's bottom padding, so that the last row and the footer can scroll clear of
  // the system's bottom inset.
  const { bottom } = useSafeAreaInsets();
  // Applied to the tabs and to the list's content alike, so that both keep to the same column.
  const column = useColumn();
  const view = useCatalogueView(scopeParams);
  // Needs the view from the line above, since the view decides what is loaded and which cells come
  // back.
  const data = useCatalogueData(ownerId, view);
  // Focus is passed on because the navigator can keep this screen mounted beneath a page that was
  // opened from it; being mounted doesn't mean being seen.
  const skillAdding = useAddSkill({ ownerId, isVisible: useIsFocused(), showsToast: true });
  const actions = useLibraryActions(ownerId, skillAdding.setAdded);
  const { scope, query, choiceCount } = view;

  const list = useRef<FlatList<CatalogueCell>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new choice or query shows another list, from its top
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [choiceCount, query]);

  // A failure doesn't replace the list: whatever cells there are stay below the message. If, say,
  // only the connectors fail, the skills can still be used.
  const { connectorsFailed, skillsFailed } = data;
  // Offline, both lists fail for the same reason, so one message is enough.
  const failure = skillsFailed ? 'common.loadFailed' : connectorsFailed ? 'connectors.loadFailed' : null;
  // All three conditions are needed. Without `pending` the empty note would flash during loading,
  // and without `failure` it would claim that there is nothing when the load in fact failed.
  const isEmpty = !data.cells.length && !data.pending && !failure;
  return (
    <ListPage>
      <CatalogueHeader
        ownerId={ownerId}
        scope={scope}
        text={view.text}
        onTextChange={view.setText}
        onCreate={data.refetchSkillsOnReturn}
      />
      <View style={column}>
        <UnderlineTabs
          tabs={SCOPES.map((key) => ({ key, label: t(SCOPE_LABELS[key]) }))}
          value={scope}
          onChange={view.setScope}
        />
        <CatalogueChips view={view} data={data} />
        <FailureBar text={skillAdding.failure} onRetry={skillAdding.retry} style={styles.failure} />
        <SettingsFeedback
          error={failure ? t(failure) : undefined}
          onRetry={data.retry}
          retrying={data.retrying}
        />
      </View>
      <FlatList
        ref={list}
        data={data.cells}
        keyExtractor={({ key }) => key}
        renderItem={({ item }) =>
          'entry' in item ? (
            <LibraryRow entry={item.entry} actions={actions} />
          ) : (
            <SectionHeading section={item.heading} onMore={view.changeView} />
          )
        }
        ItemSeparatorComponent={CardGap}
        initialNumToRender={12}
        maxToRenderPerBatch={10}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={styles.list}
        contentContainerStyle={[styles.cards, column, { paddingBottom: bottom + space.xl }]}
        ListFooterComponent={
          <View style={styles.end}>
            {data.pending && <LateSpinner after={200} />}
            {isEmpty && <EmptyNote text={t(emptyText(scope, query !== ''))} />}
            {data.hasMore && (
              <PillButton label={t('skills.loadMore')} loading={data.loadingMore} onPress={data.loadMore} />
            )}
          </View>
        }
      />
    </ListPage>
  );
}

/** Returns the same object on every render, because a new one would render all rows. */
function useLibraryActions(ownerId: string, setAdded: LibraryActions['setAdded']): LibraryActions {
  // The memo returns a new object when the client, the owner or `setAdded` changes. `setAdded`
  // must therefore be stable itself; a new function per render would undo the memo and render all
  // rows.
  const client = useQueryClient();
  return useMemo(
    () => ({
      setAdded,
      open({ kind, item }) {
        // The check narrows `item` to a connector here and to a skill below, because TypeScript
        // links `kind` and `item` when they are destructured from the same parameter.
        if (kind === 'connector') return openConnectorPage(item.id);
        // The record from the list goes into the query cache before the navigation, so that the
        // skill page can start with it instead of an empty screen.
        prefillSkill(client, ownerId, item);
        openSkillPage(item.id);
      },
      startChat: ({ id }) => openNewChatWith({ createMention: id }),
    }),
    [client, ownerId, setAdded],
  );
}

const styles = StyleSheet.create({
  failure: { paddingHorizontal: space.lg, paddingBottom: space.sm },
  list: { flex: 1 },
  cards: { flexGrow: 1, paddingHorizontal: space.lg },
  end: { alignItems: 'center', marginTop: CARD_GAP, paddingVertical: space.lg },
});
