import { nameText } from '@/lib/readers';

/** Removes line breaks and hidden characters, which could fake another file type. */
export const shownFileName = (name: string | null | undefined): string => nameText(name) ?? '';
