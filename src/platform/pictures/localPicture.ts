/** Null until the URI is known. */
export const useDisplayUri = (uri: string): string | null => uri;
