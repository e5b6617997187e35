/** A URI that image views can show. Only browsers need another one than the file's own. */
export const useDisplayUri = (uri: string): string | null => uri;
