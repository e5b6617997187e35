import { parentOf, partsOf } from '@/files/folderPaths';
import type { Route, RouteParams } from '@/navigation/openRoutes';

export const COMPUTER_SORTS = ['modified', 'name', 'size'] as const;
export type ComputerSort = (typeof COMPUTER_SORTS)[number];

export type FolderPlace = {
  /** Relative to the root folder, whose path is "". */
  readonly path: string;
  readonly sort: ComputerSort;
  /** Number of screens directly below this one that show its parent folders, one level each. */
  readonly stack: number;
  /** How many screens below this one the root folder is; null if the root folder isn't open. */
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
 * Says how many screens to close, or which route replaces this screen if the parent folder isn't open below
 * it.
 */
export function routeBackTo(from: FolderPlace, path: string): { close: number } | { instead: Route } {
  const levels = partsOf(from.path).length - partsOf(path).length;
  if (levels <= from.stack) return { close: Math.max(0, levels) };
  if (!path && from.root) return { close: from.root };
  return { instead: folderRoute({ ...from, path, stack: 0 }) };
}
