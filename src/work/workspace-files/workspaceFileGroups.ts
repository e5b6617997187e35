import { fileExtOf } from '@/files/cards/fileCardNames';
import { foldText } from '@/lib/foldText';
import { timestampMillis } from '@/lib/timestamps';
import { bucketStarts, DATE_BUCKETS, type DateBucket, dateBucket } from '@/work/library/dateBuckets';
import type { LibraryFile } from '@/work/library/libraryFiles';
import { type FileCategory, fileCategory } from '@/work/works-list/workCategories';

export type WorkspaceFilesFilter = {
  search?: string;
  kind?: 'all' | FileCategory;
  /** Id of a chat; only its files are listed. */
  source?: string | null;
  /** Ids of that chat's files; null until they are loaded. */
  sourceFiles?: ReadonlySet<string> | null;
};

const timeOf = ({ modified }: LibraryFile) => timestampMillis(modified) || 0;

export const categoryOfFile = ({ name, mime_type }: LibraryFile) =>
  fileCategory(fileExtOf(name ?? ''), mime_type);

export function workspaceFileGroups(
  files: readonly LibraryFile[],
  { search = '', kind = 'all', source, sourceFiles }: WorkspaceFilesFilter,
): { key: DateBucket; data: LibraryFile[] }[] {
  const query = foldText(search);
  const isFromSource = ({ file_id, source_conversation_id }: LibraryFile) =>
    sourceFiles ? sourceFiles.has(file_id ?? '') : source_conversation_id === source;
  const matches = files
    .filter(
      (file) =>
        foldText(file.name).includes(query) &&
        (kind === 'all' || categoryOfFile(file) === kind) &&
        (!source || isFromSource(file)),
    )
    .sort((one, other) => timeOf(other) - timeOf(one));
  const starts = bucketStarts();
  return DATE_BUCKETS.map((key) => ({
    key,
    data: matches.filter((file) => dateBucket(timeOf(file), starts) === key),
  })).filter(({ data }) => data.length > 0);
}
