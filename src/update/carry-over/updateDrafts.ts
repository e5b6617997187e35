import { draftsWritten } from '@/composer/drafts/composerDrafts';

/**
 * Composers store their drafts all the time, so this only waits for pending writes. Resolves to false if
 * writing has failed.
 */
export const saveUpdateDrafts = (): Promise<boolean> => draftsWritten().catch(() => false);
