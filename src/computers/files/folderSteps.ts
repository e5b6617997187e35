import { parentOf, partsOf } from '@/files/folderPaths';
import type { Route, RouteParams } from '@/navigation/openRoutes';

/** The orders in which the server lists a folder. */
export const COMPUTER_SORTS = ['modified', 'name', 'size'] as const;
export type ComputerSort = (typeof COMPUTER_SORTS)[number];

/** Which folder a screen shows, and how it lies above others. */
export type FolderPlace = {
  /** From the root, which is "". */
  readonly path: string;
  readonly sort: ComputerSort;
  /** So many screens directly below show the folders around it, one after the other. */
  readonly stack: number;
  /** So many screens below lies the root; null where nobody came from there. */
  readonly root: number | null;
};

const countOf = (text: string | undefined) => Math.max(0, Math.trunc(Number(text))) || 0;

export function readFolderPlace(params: RouteParams): FolderPlace {
  const path = partsOf(params.path ?? '').join('/');
  return {
    path,
    sort: COMPUTER_SORTS.find((sort) => sort === params.sort) ?? 'modified',
    stack: countOf(params.stack),
    root: path ? countOf(params.root) || null : 0,
  };
}

export type ShownInFolder = {
  readonly title?: string | null;
  /** An entry to be marked. */
  readonly focus?: string;
};

const folderRoute = (
  { path, sort, stack, root }: FolderPlace,
  { title, focus }: ShownInFolder = {},
): Route => ({
  pathname: '/computer-files',
  params: {
    path,
    sort,
    stack: String(stack),
    ...(root !== null && { root: String(root) }),
    ...(title && { title }),
    ...(focus && { focus }),
  },
});

/** A screen above this one, with another folder. */
export const routeInto = (from: FolderPlace, path: string, shown?: ShownInFolder): Route =>
  folderRoute(
    {
      path,
      sort: from.sort,
      stack: parentOf(path) === from.path ? from.stack + 1 : 0,
      root: from.root === null ? null : from.root + 1,
    },
    shown,
  );

/** How a folder around this one is reached: by closing so many screens, or in place of this screen. */
export function wayBackTo(from: FolderPlace, path: string): { close: number } | { instead: Route } {
  const levels = partsOf(from.path).length - partsOf(path).length;
  if (levels <= from.stack) return { close: Math.max(0, levels) };
  if (!path && from.root) return { close: from.root };
  return { instead: folderRoute({ ...from, path, stack: 0 }) };
}
