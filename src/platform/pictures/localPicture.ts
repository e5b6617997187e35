/**
 * Hands the address back at once, so here it is never null.
 */
export const useDisplayUri = (uri: string): string | null => uri;
