import type { QueryKey } from '@tanstack/react-query';
import { WORKSPACE_FILES_QUERY_KEY } from './libraryFiles';

/** What is read anew when an app has been deleted. The chat in which it was made goes with it, and posts about it. */
export const LISTS_OF_APPS: readonly QueryKey[] = [['my-apps'], ['threads'], ['community']];

/** The same for files of the library. */
export const LISTS_OF_FILES: readonly QueryKey[] = [
  WORKSPACE_FILES_QUERY_KEY,
  ['work-docs'],
  ['conversation-files'],
  ['community'],
];
