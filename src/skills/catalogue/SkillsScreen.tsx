import { useQueryClient } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect, useMemo, useRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { FailureBar } from '@/skills/FailureBar';
import { PickerTabs } from '@/skills/PickerTabs';
import { filledCategories, type PickerTab, usedGroups } from '@/skills/pickerLists';
import { categoryLabelKey, groupLabelKey } from '@/skills/records/categories';
import { showAtOnce } from '@/skills/skillQueries';
import { useAddSkill } from '@/skills/useAddSkill';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CatalogueHeader } from './CatalogueHeader';
import { type Jump, type LibraryCell, type LibrarySection, SCOPES, type Scope } from './catalogueSections';
import { type LibraryActions, LibraryRow } from './LibraryRow';
import { useCatalogueData } from './useCatalogueData';
import { useCatalogueView } from './useCatalogueView';

export { asScope } from './catalogueSections';

type Asked = { scope?: string; scopeNonce?: string };

/** Skills and connectors as a section of the app. */
export function SkillsScreen() {
  const { scope, scopeNonce } = useLocalSearchParams<Asked>();
  return <CustomizeScreen scope={scope} scopeNonce={scopeNonce} />;
}

export const CustomizeScreen = (asked: Asked) => (
  <SignedInPage>{({ id }) => <Customize key={id} ownerId={id} {...asked} />}</SignedInPage>
);

const SCOPE_LABELS: Readonly<Record<Scope, TextKey>> = {
  all: 'customize.scopeAll',
  skills: 'customize.scopeSkills',
  connectors: 'customize.scopeConnectors',
  favorites: 'customize.scopeFavorites',
};

const emptyText = (scope: Scope, searches: boolean): TextKey => {
  if (searches) return 'search.none';
  if (scope === 'favorites') return 'customize.emptyMine';
  return scope === 'connectors' ? 'connectors.emptyCatalog' : 'common.none';
};

export function Customize({ ownerId, ...asked }: Asked & { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const view = useCatalogueView(asked);
  const data = useCatalogueData(ownerId, view);
  const adding = useAddSkill({ ownerId, visible: useIsFocused(), tells: true });
  const actions = useLibraryActions(ownerId, adding.setAdded);
  const { scope, query, choice } = view;

  const list = useRef<FlatList<LibraryCell>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these makes another list
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [choice, query]);

  const { connectorsFailed, skillsFailed } = data;
  // Without a network both fail, for one reason.
  const failure = skillsFailed ? 'common.loadFailed' : connectorsFailed ? 'connectors.loadFailed' : null;
  const isEmpty = !data.cells.length && !data.pending && !failure;
  return (
    <ListPage>
      <CatalogueHeader
        ownerId={ownerId}
        scope={scope}
        text={view.text}
        onText={view.setText}
        onCreate={data.expectChange}
      />
      <View style={column}>
        <UnderlineTabs
          tabs={SCOPES.map((key) => ({ key, label: t(SCOPE_LABELS[key]) }))}
          value={scope}
          onChange={view.setScope}
        />
        <Chips view={view} data={data} />
        <FailureBar text={adding.failure} onRetry={adding.retry} style={styles.failure} />
        <FailureBar
          text={failure && t(failure)}
          onRetry={data.retry}
          retrying={data.retrying}
          style={styles.failure}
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
            <Heading section={item.heading} onMore={view.show} />
          )
        }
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
            {isEmpty && (
              <Text style={[styles.empty, { color: colors.textDim }]}>
                {t(emptyText(scope, query !== ''))}
              </Text>
            )}
            {data.hasMore && (
              <PillButton label={t('skills.loadMore')} loading={data.loadingMore} onPress={data.loadMore} />
            )}
          </View>
        }
      />
    </ListPage>
  );
}

type ChipsProps = {
  view: ReturnType<typeof useCatalogueView>;
  data: ReturnType<typeof useCatalogueData>;
};

/** Narrow the list down to one kind. A search looks through all of them. */
function Chips({ view, data }: ChipsProps) {
  const { scope, text, category, group, setCategory, setGroup } = view;
  const { counts, connectors } = data;
  const categories = useMemo(() => filledCategories(counts), [counts]);
  const groups = useMemo(() => usedGroups(connectors), [connectors]);
  if (text.trim()) return <View style={styles.noChips} />;
  if (scope === 'skills' && categories.length) {
    const tabs = categories.map((key): PickerTab<typeof category> => ({ key, label: categoryLabelKey(key) }));
    return (
      <PickerTabs
        tabs={[{ key: 'all', label: 'skills.all' }, ...tabs]}
        value={category}
        onChange={setCategory}
      />
    );
  }
  if (scope === 'connectors' && groups.length) {
    const tabs = groups.map((key): PickerTab<typeof group> => ({ key, label: groupLabelKey(key) }));
    return (
      <PickerTabs
        tabs={[{ key: 'all', label: 'connectors.all' }, ...tabs]}
        value={group}
        onChange={setGroup}
      />
    );
  }
  return <View style={styles.noChips} />;
}

type HeadingProps = { section: LibrarySection; onMore: (jump: Jump) => void };

function Heading({ section: { title, more }, onMore }: HeadingProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const name = title ? t(title) : '';
  const link = more && t('skills.seeAll', { count: more.count });
  return (
    <View style={styles.heading}>
      <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
        {name}
      </Text>
      {more && (
        <Touchable
          accessibilityLabel={`${link} · ${name}`}
          hitSlop={8}
          onPress={() => onMore(more.jump)}
          style={styles.more}
        >
          <Text style={[styles.moreText, { color: colors.selected }]}>{`${link} ›`}</Text>
        </Touchable>
      )}
    </View>
  );
}

/** Always the same record, or each change of the page would draw every row. */
function useLibraryActions(ownerId: string, setAdded: LibraryActions['setAdded']): LibraryActions {
  const client = useQueryClient();
  return useMemo(
    () => ({
      setAdded,
      open({ kind, item }) {
        if (kind === 'skill') showAtOnce(client, ownerId, item);
        router.push(asHref({ pathname: `/${kind}/[id]`, params: { id: item.id } }));
      },
      use: ({ id }) => openNewChatWith({ createMention: id }),
    }),
    [client, ownerId, setAdded],
  );
}

const styles = StyleSheet.create({
  noChips: { height: 12 },
  failure: { paddingHorizontal: space.lg, paddingBottom: space.sm },
  list: { flex: 1 },
  cards: { flexGrow: 1, gap: space.sm, paddingHorizontal: space.lg },
  heading: { minHeight: 44, flexDirection: 'row', alignItems: 'flex-end', gap: space.md, paddingBottom: 4 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  more: { minHeight: 32, justifyContent: 'flex-end' },
  moreText: { fontSize: 14, lineHeight: 20 },
  end: { alignItems: 'center', paddingVertical: space.lg },
  empty: {
    paddingHorizontal: space.xl,
    paddingTop: space.xl,
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
  },
});
