/*
 * Translates between routes, threads and entries of the drawer, without any state. `drawerPlaceOf`
 * and `placeOfThread` give the same form, such as `chat:42`, so a row is current if its thread's
 * place equals that of the route. The last two functions tell whether navigation has led to
 * another page.
 */
import type { ThreadItem } from '@/conversations/threads/threadRecords';

/** An entry of the drawer. Also identifies the page that the user is on. */
export type DrawerPlace =
  'files' | 'today' | 'customize' | 'friends' | 'assistant' | `chat:${string}` | `room:${string}`;

export type RouteParams = Readonly<Record<string, string | string[] | undefined>>;

const SECTION_BY_PATH: ReadonlyMap<string, DrawerPlace> = new Map([
  ['/apps', 'files'],
  ['/files', 'files'],
  ['/mine', 'today'],
  ['/today-tasks', 'today'],
  ['/friends', 'friends'],
  ['/contacts', 'friends'],
  ['/community', 'friends'],
  ['/connectors', 'customize'],
  ['/skills', 'customize'],
]);

/**
 * The slash at the end matters: without it, `/skill` would also match any longer name that begins
 * so.
 */
const SECTION_BY_FOLDER: readonly (readonly [string, DrawerPlace])[] = [
  ['/community/', 'friends'],
  ['/connector/', 'customize'],
  ['/skill/', 'customize'],
];

/**
 * An empty or repeated parameter counts as missing.
 */
const textOf = (param: string | string[] | undefined) =>
  typeof param === 'string' && param ? param : undefined;

/**
 * For the folder `/chat/`, `/chat/42` gives `42`, but `/chat/42/details` and `/chat/` give
 * undefined.
 */
const onlySegment = (path: string, folder: string) => {
  const rest = path.startsWith(folder) ? path.slice(folder.length) : '';
  return rest && !rest.includes('/') ? rest : undefined;
};

export function drawerPlaceOf(
  path: string,
  params: RouteParams,
  mainConversationId?: string,
): DrawerPlace | null {
  if (path === '/' || path === '/assistant') {
    const id = textOf(params.id);
    // The main conversation has an entry of its own, so its id must not give a `chat:` place.
    return id && id !== mainConversationId ? `chat:${id}` : 'assistant';
  }
  if (path === '/room') {
    const id = textOf(params.rid);
    return id ? `room:${id}` : null;
  }
  // Exact paths come before folders.
  const section =
    SECTION_BY_PATH.get(path) ?? SECTION_BY_FOLDER.find(([folder]) => path.startsWith(folder))?.[1];
  if (section) return section;

  const chat = onlySegment(path, '/chat/');
  if (chat) return `chat:${chat}`;
  const room = onlySegment(path, '/rooms/');
  return room ? `room:${room}` : null;
}

export const openProjectOf = (path: string, params: RouteParams): string | null =>
  (path === '/project' ? textOf(params.id) : onlySegment(path, '/project/')) ?? null;

export function placeOfThread({ kind, id }: Pick<ThreadItem, 'kind' | 'id'>): DrawerPlace {
  if (kind === 'ai') return 'assistant';
  return kind === 'room' ? `room:${id}` : `chat:${id}`;
}

type OpenPage = { screen: string; id?: string; draftKey?: string };

/**
 * `draftKey` counts only together with `temp=1`. While it stays the same, a change of id is no
 * other page; without one, going from `new` to `42` is none either, but going from `42` to `43`
 * is.
 */
export const openPageOf = (screen: string, { id, rid, temp, draftKey }: RouteParams): OpenPage => ({
  screen,
  id: textOf(id) ?? textOf(rid),
  draftKey: temp === '1' ? textOf(draftKey) : undefined,
});

/** A new chat is still the same page when it gets its id, also if it began with an unsent text (`draftKey`). */
export const isOtherPage = (before: OpenPage, now: OpenPage) =>
  now.screen !== before.screen ||
  now.draftKey !== before.draftKey ||
  (!now.draftKey && before.id !== 'new' && now.id !== before.id);
