import { parentOf, partsOf } from '@/files/folderPaths';
import type { Route, RouteParams } from '@/navigation/openRoutes';

export const COMPUTER_SORTS = ['modified', 'name', 'size'] as const;
export type ComputerSort = (typeof COMPUTER_SORTS)[number];

/** The folder that a screen shows, and its place in the navigation stack. */
export type FolderPlace = {
  /** Relative to the root, which is "". */
  readonly path: string;
  readonly sort: ComputerSort;
  /** How many screens directly below show the parent folders, one level each. */
  readonly stack: number;
  /** How many screens below the root folder is; null if it isn't in the stack. */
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
  /** Path of the entry to highlight. */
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

/** Opens another folder above this screen. */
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

/**
 * How to return to a parent folder: by closing screens, or by replacing this one if the parent isn't in the
 * stack.
 */
export function routeBackTo(from: FolderPlace, path: string): { close: number } | { instead: Route } {
  const levels = partsOf(from.path).length - partsOf(path).length;
  if (levels <= from.stack) return { close: Math.max(0, levels) };
  if (!path && from.root) return { close: from.root };
  return { instead: folderRoute({ ...from, path, stack: 0 }) };
}
