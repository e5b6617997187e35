import { seenLine } from '@/lib/unseenSigns';

/** A file's name as people read it. */
export const shownFileName = (name: string | null | undefined): string => seenLine(name ?? '');
