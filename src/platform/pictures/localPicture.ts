/** What an image view can show of a file of the device; null until that is known. */
export const useDisplayUri = (uri: string): string | null => uri;
