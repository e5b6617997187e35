/*
 * Computes the "@" menu as plain data: sections for modes, connectors and skills, and one flat
 * list of their items. `buildAtMenu` folds the query once and hands it to `modes`, `connectors`
 * and `skills`, which choose and order their own items. Without a query, connectors and skills are
 * suggestions, at most three of each; with one, they are search results, at most six of each.
 * Sections that end up with neither items nor a loading state are dropped.
 */
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Skill } from '@/api/endpoints/work/skills';
import { skillName } from '@/i18n/catalogNames';
import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { foldText } from '@/lib/foldText';
import { connectorName, connectorTextMatches } from '@/skills/records/connectorNames';
import { eachSkillOnce, isMySkill, skillMatches } from '@/skills/records/skill';
import { SCENARIO_MODES, type Scenario, scenarioCopy } from './scenarioModes';

/**
 * `connectors` and `skills` must keep the names used in `PickerKind`, because titles are read as
 * `copy[key]`.
 */
const COPY = inlineCopy({
  en: {
    connectors: 'Connectors',
    skills: 'Skills',
    all: 'All',
    pickConnectors: 'Browse connectors…',
    pickSkills: 'Browse skills…',
    loading: 'Loading…',
    noMatches: 'No matches',
    ariaLabel: 'Quick insert',
  },
  'zh-CN': {
    connectors: '连接器',
    skills: '技能',
    all: '全部',
    pickConnectors: '选择连接器…',
    pickSkills: '选择技能…',
    loading: '加载中…',
    noMatches: '没有匹配项',
    ariaLabel: '快捷选择',
  },
  'zh-TW': {
    connectors: '連接器',
    skills: '技能',
    all: '全部',
    pickConnectors: '選擇連接器…',
    pickSkills: '選擇技能…',
    loading: '載入中…',
    noMatches: '沒有符合項目',
    ariaLabel: '快速選擇',
  },
});

export const atMenuCopy = (language: UiLanguage) => COPY[copyLang(language)];

/** Words that find these entries, besides their names. */
const SEARCH_WORDS: Readonly<Record<Scenario | PickerKind, readonly string[]>> = {
  image: '图片 画图 生图 p图 修图 作图 圖片 畫圖 修圖 image images img pic photo draw edit'.split(' '),
  video: '视频 生视频 短片 影片 动画 换脸 對口型 对口型 video videos vid clip movie animate'.split(' '),
  connectors: '连接器 连接 数据源 連接器 連接 connector connectors source sources platform'.split(' '),
  skills: '技能 技巧 skill skills'.split(' '),
};

/**
 * Ids in the order in which they are offered when there is no query. Those that are not among the
 * sources are skipped.
 */
const DEFAULT_CONNECTORS = {
  mainland: ['xiaohongshu', 'douyin', 'bilibili', 'weibo', 'weixin', 'jd'],
  global: ['youtube', 'tiktok', 'instagram', 'xiaohongshu', 'reddit', 'amazon'],
};

/**
 * Applies to connectors and skills separately. The menu also reserves this many rows while a
 * section loads.
 */
export const ROWS_WITHOUT_SEARCH = 3;
/**
 * Per section, and applied after ranking, so the best matches are the ones that stay.
 */
const MAX_RESULTS = 6;

export type PickerKind = 'connectors' | 'skills';

/**
 * `key` is the type and an id, as in `skill:pdf`. The prefix keeps a skill and a connector with
 * the same id apart.
 */
type ItemBase = { key: string; label: string; hint: string; selected: boolean };
export type AtMenuItem =
  | (ItemBase & { type: 'scenario'; scenario: Scenario })
  | (ItemBase & { type: 'connector'; source: ConnectorPlatform })
  | (ItemBase & { type: 'skill'; skill: Skill })
  | (ItemBase & { type: 'picker'; picker: PickerKind });

export type AtMenuSection = {
  /** `modes`: the chat creates images or videos. A search may also find the full lists here (`picker`). */
  key: 'modes' | PickerKind;
  title: string;
  items: readonly AtMenuItem[];
  /** The full list that the link beside the title opens. */
  moreKind?: PickerKind;
  moreLabel?: string;
  /**
   * True only without a query and as long as there are no items, so data that is loaded again does
   * not hide what is already shown.
   */
  loading?: boolean;
};

export type AtMenu = {
  sections: readonly AtMenuSection[];
  /**
   * The items of all sections in the order in which they are drawn.
   */
  items: readonly AtMenuItem[];
  searching: boolean;
};

export type AtMenuOptions = {
  query: string;
  language: UiLanguage;
  /** Whether the app uses the site for mainland China, which has other connectors. */
  cn: boolean;
  /** All connectors. */
  sources?: readonly ConnectorPlatform[];
  skills?: readonly Skill[];
  /** Skills that the server found for the query. */
  remoteSkills?: readonly Skill[];
  /**
   * Ids, of which the first rank highest. An id without a matching source is left out.
   */
  recentConnectors?: readonly string[];
  /**
   * Whole records, so a skill that is missing from `skills` can still be shown. The first rank
   * highest.
   */
  recentSkills?: readonly Skill[];
  selectedScenario?: Scenario | null;
  selectedConnectorIds?: readonly string[];
  selectedSkillId?: string;
  loadingSources?: boolean;
  loadingSkills?: boolean;
};

export function buildAtMenu(options: AtMenuOptions): AtMenu {
  const query = foldText(options.query);
  const copy = atMenuCopy(options.language);
  // Without a query the section always has something to show: its items, the loading state, or a
  // single entry for the full list. With a query it may stay empty and is then dropped; the full
  // list can still be found through `modes`.
  const browseSection = (key: PickerKind, items: readonly AtMenuItem[], isLoading = false): AtMenuSection => {
    const showsLoading = !query && !items.length && isLoading;
    return {
      key,
      title: copy[key],
      items: query || items.length || showsLoading ? items : [pickerItem(key, options.language)],
      moreKind: key,
      moreLabel: copy.all,
      loading: showsLoading,
    };
  };
  const all: AtMenuSection[] = [
    { key: 'modes', title: '', items: modes(options, query) },
    browseSection('connectors', connectors(options, query), options.loadingSources),
    browseSection('skills', skills(options, query), options.loadingSkills),
  ];
  // A section that is loading stays although it has no items, so that its loading line has a
  // place.
  const sections = all.filter(({ items, loading }) => items.length || loading);
  return { sections, items: sections.flatMap(({ items }) => items), searching: query !== '' };
}

/**
 * Expects a folded query and folds only the texts. That is how "ＤＲＡＷ" finds the word "draw". An
 * empty query would match any text, so callers check for it first.
 */
const matchesAny = (query: string, texts: readonly string[]) =>
  texts.some((text) => foldText(text).includes(query));

function modes({ language, selectedScenario }: AtMenuOptions, query: string): AtMenuItem[] {
  // `flatMap` filters and converts in one step: an empty array drops the scenario.
  const scenarios = SCENARIO_MODES.flatMap((scenario): AtMenuItem[] => {
    const { label = '', hint = '' } = scenarioCopy(scenario, language) ?? {};
    if (query && !matchesAny(query, [label, hint, ...SEARCH_WORDS[scenario]])) return [];
    const selected = scenario === selectedScenario;
    return [{ key: `scenario:${scenario}`, type: 'scenario', scenario, label, hint, selected }];
  });
  // Offered only in a search. Without one, the sections for connectors and skills have their own
  // way to the full lists.
  const pickers = (['connectors', 'skills'] as const)
    .map((kind) => ({ kind, item: pickerItem(kind, language) }))
    .filter(
      ({ kind, item }) =>
        query && matchesAny(query, [atMenuCopy(language)[kind], item.label, ...SEARCH_WORDS[kind]]),
    );
  return [...scenarios, ...pickers.map(({ item }) => item)];
}

/**
 * Serves as a search result in `modes` and as the only entry of an empty section. The first needs
 * a query and the second needs none, so the same key never appears twice in a menu.
 */
function pickerItem(picker: PickerKind, language: UiLanguage): AtMenuItem {
  const copy = atMenuCopy(language);
  const label = picker === 'skills' ? copy.pickSkills : copy.pickConnectors;
  return { key: `picker:${picker}`, type: 'picker', picker, label, hint: '', selected: false };
}

/** The lowest first number wins; if it is equal, the second one decides. */
const sortByRanks = <T>(items: readonly T[], ranksOf: (item: T) => readonly number[]): T[] =>
  items
    .map((item) => ({ item, ranks: ranksOf(item) }))
    .sort((a, b) => {
      // Ranks `[5, 0, 1]` and `[5, 1, 0]` first differ at index 1, and 0 - 1 puts the former
      // first. Equal ranks give 0, and as the sort is stable, such items keep the order they came
      // in.
      const differing = a.ranks.findIndex((rank, index) => rank !== b.ranks[index]);
      return differing < 0 ? 0 : (a.ranks[differing] ?? 0) - (b.ranks[differing] ?? 0);
    })
    .map(({ item }) => item);

/**
 * An unlisted id ranks behind all listed ones and level with other unlisted ones, so the next rank
 * decides between those.
 */
const rankIn = (ids: readonly string[], id: string) => {
  const index = ids.indexOf(id);
  return index < 0 ? Number.MAX_SAFE_INTEGER : index;
};

const isPresent = <T>(item: T | undefined): item is T => item !== undefined;

function connectors(options: AtMenuOptions, query: string): AtMenuItem[] {
  const { language, cn, sources = [], recentConnectors = [], selectedConnectorIds = [] } = options;
  const popular = sources.filter((source) => source.popular);
  // Follows the order of `ids`, not that of `sources`, and drops ids that are not found.
  const findSources = (ids: readonly string[]) =>
    ids.map((id) => sources.find((source) => source.id === id)).filter(isPresent);
  const defaults = cn ? DEFAULT_CONNECTORS.mainland : DEFAULT_CONNECTORS.global;
  // Without a query the order is recent, default, popular, then the rest. The `Set` keeps the
  // first place of a repeated source. It compares objects, which works because all four lists hold
  // the same objects from `sources`. Cutting comes last, so repeats do not use up rows.
  const chosen = query
    ? sortByRanks(
        sources.filter((source) => connectorTextMatches(source, query, language)),
        ({ id, popular: isPopular }) => [rankIn(recentConnectors, id), isPopular ? 0 : 1],
      ).slice(0, MAX_RESULTS)
    : [
        ...new Set([...findSources(recentConnectors), ...findSources(defaults), ...popular, ...sources]),
      ].slice(0, ROWS_WITHOUT_SEARCH);
  return chosen.map((source) => ({
    key: `connector:${source.id}`,
    type: 'connector',
    source,
    label: connectorName(source, language),
    hint: '',
    selected: selectedConnectorIds.includes(source.id),
  }));
}

function skills(options: AtMenuOptions, query: string): AtMenuItem[] {
  const { language, skills: ownSkills = [], remoteSkills = [], recentSkills = [], selectedSkillId } = options;
  const ownSkillsById = new Map(ownSkills.map((skill) => [skill.id, skill]));
  // Prefers the record from the user's own list, which says whether the skill is added.
  const asListed = (skill: Skill) => ownSkillsById.get(skill.id) ?? skill;
  const recent = recentSkills.map(asListed);
  // The position in this list is the first rank in a search, ahead of whether the skill is the
  // user's own or curated.
  const recentIds = recentSkills.map(({ id }) => id);
  const remoteIds = new Set(remoteSkills.map(({ id }) => id));
  // What the server found counts as a match even if `skillMatches` says no, so `haiku` can appear
  // for "poster". It ranks behind `pdf`, because `isMySkill` is the second rank. Without a query,
  // the order of the lists decides and nothing is sorted.
  const chosen = query
    ? sortByRanks(
        eachSkillOnce([...recent, ...remoteSkills.map(asListed), ...ownSkills]).filter(
          (skill) => remoteIds.has(skill.id) || skillMatches(skill, query, language),
        ),
        (skill) => [rankIn(recentIds, skill.id), isMySkill(skill) ? 0 : 1, skill.curated ? 0 : 1],
      ).slice(0, MAX_RESULTS)
    : eachSkillOnce([
        ...recent,
        ...ownSkills.filter(isMySkill),
        ...ownSkills.filter(({ curated }) => curated),
        ...ownSkills,
      ]).slice(0, ROWS_WITHOUT_SEARCH);
  // `||` also passes over an empty name, so the slug is used then, and an empty label only if
  // there is no slug either.
  return chosen.map((skill) => ({
    key: `skill:${skill.id}`,
    type: 'skill',
    skill,
    label: skillName(skill, language) || skill.slug || '',
    hint: '',
    selected: skill.id === selectedSkillId,
  }));
}
