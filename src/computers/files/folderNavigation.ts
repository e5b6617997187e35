import { parentOf, pathParts } from '@/files/folderPaths';
import type { Route, RouteParams } from '@/navigation/openRoutes';

export const COMPUTER_SORTS = ['modified', 'name', 'size'] as const;
export type ComputerSort = (typeof COMPUTER_SORTS)[number];

/** An open folder. Each folder has a screen of its own, on top of the screen from which it was opened. */
export type FolderPlace = {
  /** Relative to the root folder, whose path is "". */
  readonly path: string;
  readonly sort: ComputerSort;
  /** How many parent folders are open on the screens directly below, one level each. */
  readonly stack: number;
  /** How many screens below this one the root folder is; null if the root folder isn't open. */
  readonly root: number | null;
};

const screenCount = (text: string | undefined) => Math.max(0, Math.trunc(Number(text))) || 0;

export function readFolderPlace(params: RouteParams): FolderPlace {
  const path = pathParts(params.path ?? '').join('/');
  return {
    path,
    sort: COMPUTER_SORTS.find((sort) => sort === params.sort) ?? 'modified',
    stack: screenCount(params.stack),
    root: path ? screenCount(params.root) || null : 0,
  };
}

export type FolderRouteExtras = {
  readonly title?: string | null;
  /** Path of the file to scroll to and highlight. */
  readonly focus?: string;
};

const folderRoute = (
  { path, sort, stack, root }: FolderPlace,
  { title, focus }: FolderRouteExtras = {},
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

export const routeToFolder = (from: FolderPlace, path: string, extras?: FolderRouteExtras): Route =>
  folderRoute(
    {
      path,
      sort: from.sort,
      stack: parentOf(path) === from.path ? from.stack + 1 : 0,
      root: from.root === null ? null : from.root + 1,
    },
    extras,
  );

/** How to go back to a parent folder: by closing screens, or by a new route if the folder isn't open below. */
export function stepBackTo(
  from: FolderPlace,
  path: string,
): { closeScreens: number } | { replaceWith: Route } {
  const levelsUp = pathParts(from.path).length - pathParts(path).length;
  if (levelsUp <= from.stack) return { closeScreens: Math.max(0, levelsUp) };
  if (!path && from.root) return { closeScreens: from.root };
  return { replaceWith: folderRoute({ ...from, path, stack: 0 }) };
}
