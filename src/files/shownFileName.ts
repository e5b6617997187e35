import { nameText } from '@/lib/readers';

export const shownFileName = (name: string | null | undefined): string => nameText(name) ?? '';
