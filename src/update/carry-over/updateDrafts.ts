import { draftsWritten } from '@/composer/drafts/composerDrafts';

/** Composers keep what is in them on the device at any time: answers whether all of it has got there. Never fails. */
export const saveUpdateDrafts = (): Promise<boolean> => draftsWritten().catch(() => false);
