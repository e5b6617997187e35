import { draftsWritten } from '@/composer/drafts/composerDrafts';

/** Composers store their drafts all the time. Resolves to false if that has failed. */
export const saveUpdateDrafts = (): Promise<boolean> => draftsWritten().catch(() => false);
