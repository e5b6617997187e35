type Content = { modified?: string | null; size?: number | null };

/** Stands in the addresses of a library file: it changes with the content, so that caches fetch the new one. */
export const cacheVersion = ({ modified, size }: Content): string => `${modified ?? ''}:${size ?? 0}`;
