import type { QueryKey } from '@tanstack/react-query';
import { WORKSPACE_FILES_QUERY_KEY } from './libraryFiles';

/** Refetched after an app was deleted: the server also deletes the app's chat and the posts about it. */
export const APP_LIST_QUERIES: readonly QueryKey[] = [['my-apps'], ['threads'], ['community']];

export const FILE_LIST_QUERIES: readonly QueryKey[] = [
  WORKSPACE_FILES_QUERY_KEY,
  ['work-docs'],
  ['conversation-files'],
  ['community'],
];
