/** A URI that an image view can show; null until it is known. */
export const useDisplayUri = (uri: string): string | null => uri;
