/*
 * Shows the list inside the picker sheet, with a search field and tabs, for either skills or
 * connectors. Rows come from the lists that the sheet passes in and, for skills, also from the
 * answers of `useSkillLists`, which depend on the tab and the search. Each row gets a pill state
 * that decides whether its button chooses the row or first adds the skill. The search and the tab
 * are local state, so a new `key` on the page clears both. Loading and errors of the sheet and of
 * the page's own lists are merged before they reach the list.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { SkillList } from '@/api/endpoints/work/skills';
import { useTranslation } from '@/i18n/translation';
import { FailureBar } from '@/skills/FailureBar';
import { PickerState } from '@/skills/PickerState';
import {
  connectorPickerRows,
  connectorPickerTabs,
  type PickerRow,
  skillCategoryOfTab,
  skillPickerRows,
  skillPickerTabs,
} from '@/skills/pickerLists';
import { isMySkill, type Skill } from '@/skills/records/skill';
import { prefillSkill } from '@/skills/skillQueries';
import { useAddSkill } from '@/skills/useAddSkill';
import { useSkillLists } from '@/skills/useSkillLists';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { ChipTabs } from '@/ui/controls/Tabs';
import { SearchField } from '@/ui/header/SearchField';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { CARD_GAP, CardGap } from '@/ui/list/RowGap';
import { pageSurfaces } from '@/ui/theme/palettes';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PickerCard, type PillState } from './PickerCard';

/** What the sheet around this page has loaded. */
export type PickerLists = {
  kind: 'skills' | 'connectors';
  /** The connectors. */
  sources?: readonly ConnectorPlatform[];
  skills?: readonly Skill[];
  categories?: NonNullable<SkillList['categories']>;
  selectedIds: readonly string[];
  loading?: boolean;
  error?: boolean;
  onRetry: () => void;
};

type PickerPageProps = PickerLists & {
  visible: boolean;
  ownerId: string;
  onChoose: (row: PickerRow) => void;
  onPreview: (skillId: string) => void;
};

/**
 * Shared defaults: a literal `[]` in the parameters would be a new array in each render, and
 * `useMemo` would build the rows again every time.
 */
const NO_SOURCES: readonly ConnectorPlatform[] = [];
const NO_SKILLS: readonly Skill[] = [];
const NO_CATEGORIES: NonNullable<PickerLists['categories']> = [];

export function PickerPage({
  kind,
  sources = NO_SOURCES,
  skills = NO_SKILLS,
  categories = NO_CATEGORIES,
  selectedIds,
  loading: isSheetLoading = false,
  error: hasSheetError = false,
  onRetry,
  visible: isVisible,
  ownerId,
  onChoose,
  onPreview,
}: PickerPageProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const client = useQueryClient();
  const list = useRef<FlatList<PickerRow>>(null);
  const [search, setSearch] = useState('');
  // Null until the user taps a tab or adds a skill. Until then the first tab is shown, even if the
  // lists change which one that is.
  const [chosenTab, setChosenTab] = useState<string | null>(null);
  const isSkills = kind === 'skills';

  const tabs = isSkills ? skillPickerTabs(skills, categories) : connectorPickerTabs(sources);
  // The chosen tab can vanish when the lists change, and then the first one takes over. `all`
  // covers the case without any tabs.
  const tab = (tabs.find(({ key }) => key === chosenTab) ?? tabs[0])?.key ?? 'all';
  // Switched off for connectors, for a hidden page and for an empty `ownerId`, which the sheet
  // passes when there is no user id.
  const lists = useSkillLists({
    enabled: isSkills && isVisible && ownerId !== '',
    ownerId,
    category: skillCategoryOfTab(tab),
    search,
  });
  const { answers } = lists;
  const { language } = i18n;
  const rows = useMemo(
    () =>
      isSkills
        ? skillPickerRows(skills, language, search, tab, answers)
        : connectorPickerRows(sources, language, search, tab),
    [isSkills, skills, sources, language, search, tab, answers],
  );
  const adding = useAddSkill({ ownerId, isVisible });

  // An error of the sheet counts only while its list is empty. With 3 skills loaded, a failed
  // reload does not replace them with an error.
  const sheetFailed = hasSheetError && !(isSkills ? skills : sources).length;
  // A running search hides the list only if there are no rows yet. Otherwise the rows stay, and
  // the footer shows the spinner.
  const loading = isSheetLoading || lists.loading || (lists.searching && !rows.length);
  const failed = sheetFailed || (lists.failed && !rows.length);
  // Repeats the part that failed, the sheet's own lists first. The footer appears only when the
  // page has not failed as a whole, so from there this repeats the lists of `useSkillLists`.
  const retry = () => (sheetFailed ? onRetry() : lists.retry());

  const pillStateOf = (row: PickerRow): PillState => {
    // Comes first, so a selected row reads as chosen no matter whose skill it is.
    if (selectedIds.includes(row.id)) return 'chosen';
    if (!row.skill) return 'use';
    // Unlike `row.skill`, the user's list already contains skills that were added a moment ago.
    const ownSkill = skills.length ? skills.find(({ id }) => id === row.id) : row.skill;
    // If the user's list is loaded and lacks the skill, `ownSkill` is undefined and the pill
    // offers to add it. With an empty list, the record of the row decides.
    return ownSkill && isMySkill(ownSkill) ? 'use' : 'add';
  };

  // `PickerCard` is memoised: stable functions keep it from rendering again.
  const handlers = {
    choose: onChoose,
    add(skill: Skill) {
      // Adding a skill can create a new first tab, which would be shown if no tab were chosen.
      setChosenTab(tab);
      adding.setAdded(skill, true);
    },
    preview(skill: Skill) {
      // The preview receives only an id, so the record that the row already holds is handed over
      // before it opens.
      prefillSkill(client, ownerId, skill);
      onPreview(skill.id);
    },
  };
  const latestHandlers = useRef(handlers);
  // The callbacks below are created once and reach the current tab and props through this ref. It
  // is written after the commit, so a render that React discards cannot leave its handlers behind.
  useLayoutEffect(() => {
    latestHandlers.current = handlers;
  });
  const choose = useCallback((row: PickerRow) => latestHandlers.current.choose(row), []);
  const add = useCallback((skill: Skill) => latestHandlers.current.add(skill), []);
  const preview = useCallback((skill: Skill) => latestHandlers.current.preview(skill), []);

  // `extraData` names what the pills depend on besides the rows. Without it, a new selection would
  // leave `rows` the same array, and nothing would tell the list that its cards have changed.
  return (
    <>
      <View style={styles.search}>
        <SearchField
          header
          raised
          value={search}
          onChangeText={setSearch}
          placeholder={t(isSkills ? 'skills.search' : 'connectors.hint')}
          background={pageSurfaces(colors).card}
        />
      </View>
      {tabs.length > 1 && !search ? (
        <ChipTabs
          tabs={tabs.map(({ key, label }) => ({ key, label: t(label) }))}
          value={tab}
          onChange={(key) => {
            setChosenTab(key);
            // The list is the same one for all tabs, so without this a new tab would open at the
            // scroll position of the old one.
            list.current?.scrollToOffset({ offset: 0, animated: false });
          }}
          style={styles.tabs}
        />
      ) : (
        <View style={styles.noTabs} />
      )}
      <FailureBar text={adding.failure} onRetry={adding.retry} style={styles.failure} />
      <FlatList
        ref={list}
        data={loading || failed ? [] : rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <PickerCard row={item} pill={pillStateOf(item)} onChoose={choose} onAdd={add} onPreview={preview} />
        )}
        ItemSeparatorComponent={CardGap}
        extraData={[skills, selectedIds]}
        ListEmptyComponent={
          <PickerState
            loading={loading}
            error={failed}
            onRetry={retry}
            empty={search.trim() ? 'search.none' : 'common.none'}
          />
        }
        ListFooterComponent={
          rows.length > 0 && !loading && !failed ? (
            <ListEnd loading={lists.loadingMore || lists.searching} failed={lists.failed} onRetry={retry} />
          ) : null
        }
        onEndReached={lists.loadMore}
        onEndReachedThreshold={0.6}
        initialNumToRender={10}
        maxToRenderPerBatch={10}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={styles.list}
        contentContainerStyle={[styles.cards, { paddingBottom: bottom + space.lg }]}
      />
    </>
  );
}

/**
 * The end of a list that already has rows: a spinner while more is on its way, or a button to try
 * again. Loading wins if both are true, so the button disappears during a retry.
 */
function ListEnd({ loading, failed, onRetry }: { loading: boolean; failed: boolean; onRetry: () => void }) {
  const { t } = useTranslation();
  if (!loading && !failed) return null;
  return (
    <View style={styles.end}>
      {loading ? (
        <LateSpinner after={200} />
      ) : (
        <PillButton quiet label={`${t('common.loadFailed')} · ${t('common.retry')}`} onPress={onRetry} />
      )}
    </View>
  );
}

/**
 * `flexGrow` in `cards` lets the empty state use the full height of the list, and `noTabs` keeps a
 * gap below the search field while the tabs are hidden.
 */
const styles = StyleSheet.create({
  search: { paddingHorizontal: space.lg, paddingTop: 6 },
  tabs: { marginVertical: 7 },
  noTabs: { height: 12 },
  failure: { paddingHorizontal: space.lg, paddingBottom: space.sm },
  list: { flex: 1 },
  cards: { flexGrow: 1, paddingHorizontal: space.lg, paddingTop: 4 },
  end: { minHeight: 48, marginTop: CARD_GAP, alignItems: 'center', justifyContent: 'center' },
});
