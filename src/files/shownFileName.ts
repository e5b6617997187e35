import { nameText } from '@/lib/readers';

/** The name without hidden characters; "" if there is none. */
export const shownFileName = (name: string | null | undefined): string => nameText(name) ?? '';
