import type { QueryKey } from '@tanstack/react-query';
import { WORKSPACE_FILES_QUERY_KEY } from './libraryFiles';

/** Queries to refetch after an app was deleted. The server also deletes its chat and the posts about it. */
export const APP_LIST_QUERIES: readonly QueryKey[] = [['my-apps'], ['threads'], ['community']];

/** Queries to refetch after a library file was deleted. */
export const FILE_LIST_QUERIES: readonly QueryKey[] = [
  WORKSPACE_FILES_QUERY_KEY,
  ['work-docs'],
  ['conversation-files'],
  ['community'],
];
