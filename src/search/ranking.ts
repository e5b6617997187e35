/*
 * Turns projects, files, works, connectors, skills, friends and routines into candidates of one
 * shape, and ranks these against the query. The candidate functions fix the titles, the folded
 * texts and a first order; they need to run only when the data or the language changes. The rank
 * functions run for each query, drop what doesn't match and sort the rest by rank, keeping the
 * first order among equals. The query has to be folded like the texts, or it won't be found in
 * them.
 */
import type { Friend } from '@/api/endpoints/people/friends';
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { Project } from '@/api/endpoints/work/projects';
import { matchedSkillsText, skillDescription, skillName } from '@/i18n/catalogNames';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { foldText } from '@/lib/foldText';
import { timestampMillis } from '@/lib/timestamps';
import type { Routine } from '@/routines/routineRecords';
import { cadenceText } from '@/routines/texts/cadence';
import { matchingFirst } from '@/skills/pickerLists';
import { connectorMatches, connectorName, connectorTagline } from '@/skills/records/connectorNames';
import { isMySkill, type Skill } from '@/skills/records/skill';
import type { LibraryFile } from '@/work/library/libraryFiles';
import { expandOwnedAppTiles } from '@/work/works-list/appTiles';
import type { AppTile, MyApp } from '@/work/works-list/workRecords';

/**
 * `kind` tells the type of `item`, so a switch on it gives typed access to the record.
 */
type Source =
  | { kind: 'project'; item: Project }
  | { kind: 'file'; item: LibraryFile; fileId: string; isImage: boolean }
  | { kind: 'work'; item: AppTile }
  | { kind: 'connector'; item: ConnectorPlatform }
  | { kind: 'skill'; item: Skill }
  | { kind: 'friend'; item: Friend }
  | { kind: 'routine'; item: Routine };

/** `folded` holds the texts as `foldText` returns them, computed once instead of for every search. */
type Candidate = Source & {
  /**
   * Starts with the kind, so that ids of different kinds can't clash in one list.
   * `rankCustomizeHits` also uses it to recognise the same skill in two sources.
   */
  key: string;
  title: string;
  subtitle: string;
  /**
   * The title has to come first, because `rankOf` treats the first text differently from the
   * others.
   */
  folded: readonly [title: string, ...others: string[]];
};

/**
 * 0: the title starts with the query. 1: the title contains it. 2: another text contains it. 3: only the
 * server knows why it matches.
 */
type Rank = 0 | 1 | 2 | 3;
export type SearchHit = Candidate & { rank: Rank };

export const isTitleMatch = ({ rank }: SearchHit) => rank <= 1;

/**
 * Missing and empty texts are left out, but the title stays even if it is empty, to keep its
 * place.
 */
const foldTexts = (title: string, ...others: readonly (string | null | undefined)[]): Candidate['folded'] => [
  foldText(title),
  ...others.flatMap((text) => (text ? foldText(text) : [])),
];

/**
 * Tries the best rank first. For "port", the title "portfolio" gives 0 and "report" gives 1; if
 * only a description contains it the result is 2, and null means no match. An empty query would
 * give 0 for everything, since every string starts with the empty one.
 */
function rankOf(words: string, [title, ...others]: Candidate['folded']): Rank | null {
  if (title.startsWith(words)) return 0;
  if (title.includes(words)) return 1;
  return others.some((text) => text.includes(words)) ? 2 : null;
}

type RankRule = (candidate: Candidate) => Rank | null;

/**
 * The sort is stable, so candidates of the same rank stay in the order they came in, such as
 * newest projects first.
 */
const rankHits = (candidates: readonly Candidate[], rank: RankRule): SearchHit[] =>
  candidates
    .flatMap((candidate) => {
      const hitRank = rank(candidate);
      // Compared with null, because 0 is the best rank and would be lost in a test for truthiness.
      return hitRank === null ? [] : { ...candidate, rank: hitRank };
    })
    .sort((one, other) => one.rank - other.rank);

export const rankTexts = (candidates: readonly Candidate[], words: string): SearchHit[] =>
  rankHits(candidates, ({ folded }) => rankOf(words, folded));

/**
 * A project without a usable date gets 0 and goes last. NaN in the comparison would make the order
 * unreliable.
 */
const changedAt = ({ updated_at, created_at }: Project) => timestampMillis(updated_at || created_at) || 0;

/**
 * Sorts a copy, since `sort` changes the array it is called on and this one belongs to the caller.
 */
export const projectCandidates = (projects: readonly Project[]): Candidate[] =>
  [...projects]
    .sort((one, other) => changedAt(other) - changedAt(one))
    .map((item) => {
      const { id, name, description } = item;
      const title = name ?? '';
      return {
        kind: 'project',
        item,
        key: `project:${id}`,
        title,
        subtitle: description ?? '',
        folded: foldTexts(title, description),
      };
    });

/**
 * Looks only at the end of the name, in either case: "a.JPG" is a picture, "a.png.zip" isn't.
 */
const PICTURE = /\.(?:png|jpe?g|gif|webp|bmp|svg|hei[cf]|avif)$/i;

/**
 * Works come before documents, and the stable sort keeps it so within each rank.
 */
export function fileCandidates(apps: readonly MyApp[], files: readonly LibraryFile[]): Candidate[] {
  // `view_key` is part of the key, so that tiles with the same id but different views stay
  // distinct. The repository's title can be found but isn't shown.
  const works = expandOwnedAppTiles(apps).map((item): Candidate => {
    const { id, title, repo_title, view_key } = item;
    const name = title ?? '';
    return {
      kind: 'work',
      item,
      key: `work:${id}:${view_key ?? ''}`,
      title: name,
      subtitle: '',
      folded: foldTexts(name, repo_title),
    };
  });
  const documents = files.flatMap((item): Candidate | [] => {
    const { file_id, name, mime_type } = item;
    // Both the key and opening the file need the id, so a file without one is left out.
    if (!file_id) return [];
    const title = name ?? '';
    // Either sign is enough: a picture without an extension is recognised by its MIME type, and
    // one without a type by its name.
    const isImage = PICTURE.test(title) || mime_type?.startsWith('image/') === true;
    return {
      kind: 'file',
      item,
      fileId: file_id,
      isImage,
      key: `file:${file_id}`,
      title,
      subtitle: '',
      folded: foldTexts(title),
    };
  });
  return [...works, ...documents];
}

/**
 * The order made here, by whether a connector is connected or a favourite, decides only among
 * connectors of equal rank. The tagline is shown but not among the folded texts.
 */
export const connectorCandidates = (
  connectors: readonly ConnectorPlatform[],
  language: UiLanguage,
): Candidate[] =>
  matchingFirst(connectors, ({ connected, favorited }) => connected || favorited).map((item) => {
    const title = connectorName(item, language);
    return {
      kind: 'connector',
      item,
      key: `connector:${item.id}`,
      title,
      subtitle: connectorTagline(item, language),
      folded: foldTexts(title),
    };
  });

/**
 * The subtitle names the matched parts if the server sent any, otherwise it is the description.
 * The matched parts aren't in `folded`, so a skill found only by them gets its rank from
 * `rankCustomizeHits`.
 */
export const skillCandidates = (skills: readonly Skill[], t: Translate, language: UiLanguage): Candidate[] =>
  matchingFirst(skills, isMySkill).map((item) => {
    const title = skillName(item, language);
    const description = skillDescription(item, language);
    return {
      kind: 'skill',
      item,
      key: `skill:${item.id}`,
      title,
      subtitle: matchedSkillsText(item.matched, t, language) || description,
      folded: foldTexts(title, description, item.slug),
    };
  });

/** For the group "customize" of the results, which users see as "Skills & connectors". */
type CustomizeCandidates = {
  connectors: readonly Candidate[];
  /** All skills, some of which match. */
  skills: readonly Candidate[];
  /** What the server's skill search found, also by the parts of a skill. */
  foundSkills: readonly Candidate[];
};

/**
 * Merges the skills known here with those the server found, so that each key known here appears
 * once, and then ranks them together with the connectors.
 */
export function rankCustomizeHits(
  { connectors, skills, foundSkills }: CustomizeCandidates,
  words: string,
): SearchHit[] {
  const listedKeys = new Set(skills.map(({ key }) => key));
  const foundByKey = new Map(foundSkills.map((skill) => [skill.key, skill]));
  const listed = skills.map((skill) => {
    const found = foundByKey.get(skill.key);
    // The check of the kind is for the type, which allows any candidate here. An absent or empty
    // list of parts keeps the skill as it is.
    const namesMatchedParts = found?.kind === 'skill' && found.item.matched?.length;
    // Only the subtitle is taken from the server's copy, to show why the skill was found; the
    // rest, including its place in the list, stays.
    return namesMatchedParts ? { ...skill, subtitle: found.subtitle } : skill;
  });
  // Skills that only the server returned go behind the listed ones, which are skipped here to
  // avoid duplicate keys.
  const unlisted = foundSkills.filter(({ key }) => !listedKeys.has(key));
  return rankHits([...connectors, ...listed, ...unlisted], (one) => {
    const rank = rankOf(words, one.folded);
    // A connector that matches in some way other than by its shown title gets 1, so `isTitleMatch`
    // counts it as a title match.
    if (one.kind === 'connector') return rank ?? (connectorMatches(one.item, words) ? 1 : null);
    // If the texts here don't match, being among the server's finds is still enough for the last
    // rank; otherwise the skill is dropped.
    return rank ?? (foundByKey.has(one.key) ? 3 : null);
  });
}

export const friendCandidates = (friends: readonly Friend[]): Candidate[] =>
  friends.map((item) => {
    const { user_id, name, email } = item;
    // A friend without a name is listed by e-mail address. A match in it then has rank 0 or 1, so
    // `rankFriends` clears the subtitle and the address isn't shown twice.
    const title = name?.trim() || email || '';
    return {
      kind: 'friend',
      item,
      key: `friend:${user_id}`,
      title,
      subtitle: email ?? '',
      folded: foldTexts(title, email),
    };
  });

/** Shows the e-mail address only if it is what matched. */
export const rankFriends = (friends: readonly Candidate[], words: string): SearchHit[] =>
  rankTexts(friends, words).map((hit) => (hit.rank === 2 ? hit : { ...hit, subtitle: '' }));

/**
 * The prompt can be found but isn't shown, while the subtitle with the schedule is shown but isn't
 * searched. Routines keep the order they came in within each rank.
 */
export const routineCandidates = (
  routines: readonly Routine[],
  t: Translate,
  language: UiLanguage,
): Candidate[] =>
  routines.map((item) => {
    const title = item.title ?? '';
    return {
      kind: 'routine',
      item,
      key: `routine:${item.id}`,
      title,
      subtitle: cadenceText(item.schedule, t, language, item.timezone),
      folded: foldTexts(title, item.prompt),
    };
  });
