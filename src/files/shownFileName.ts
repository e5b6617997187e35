import { nameText } from '@/lib/readers';

/** A file's name as people read it. */
export const shownFileName = (name: string | null | undefined): string => nameText(name) ?? '';
