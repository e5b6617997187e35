export const partsOf = (path: string): string[] =>
  path.split('/').filter((part) => part !== '' && part !== '.');

/** The folders on the way to a path, the last one being the path itself. */
export function folderTrail(path: string): { name: string; path: string }[] {
  const parts = partsOf(path);
  return parts.map((name, place) => ({ name, path: parts.slice(0, place + 1).join('/') }));
}
