type Content = { modified?: string | null; size?: number | null };

/** Part of a library file's address: it changes with the content, so that caches download the new file. */
export const cacheVersion = ({ modified, size }: Content): string => `${modified ?? ''}:${size ?? 0}`;
