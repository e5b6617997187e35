/*
 * Takes a history import from the choice of a file through upload to commit. Records that the
 * server returns are stored in the query cache under their import id, and the hook reads the
 * current one back from there, polling while the server works on it. `run` wraps the user's
 * actions and a file delivered late, so that one runs at a time and their failures end in the same
 * state. An upload that comes back ready goes straight on to the commit.
 */
import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { api } from '@/api/api';
import { isGone } from '@/api/request/apiError';
import { sendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import type { LocalFile } from '@/api/uploads/uploadLocalFile';
import { showAnswer } from '@/cache/showAnswer';
import { writeSnapshot } from '@/cache/snapshot/keepSnapshot';
import { pickFor, useLostPick } from '@/composer/attachments/lostPicks';
import { picking } from '@/composer/attachments/pickerAccess';
import type { TextKey } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { removeFile } from '@/platform/files/fileSystem';
import { pickAnyFile } from '@/platform/files/systemPickers';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { type HistoryImport, hasEnded, importFailure, isInProgress } from './historyImport';

const POLL_MS = 2000;
/** Android may end the app during file selection. The chosen file is then delivered under this name. */
const PICKER_NAME = 'history-import';

type Phase = { name: 'upload'; percent: number | null } | { name: 'commit' };

const importKey = (importId: string) => ['history-import', importId] as const;

/**
 * Id of an unfinished import that the user left earlier. It continues only when the user taps again, because
 * it may be large.
 */
const unfinishedImport = (client: QueryClient): string =>
  client
    .getQueriesData<HistoryImport>({ queryKey: ['history-import'] })
    .flatMap(([, record]) => (record && !hasEnded(record) ? record.id : []))
    .at(-1) ?? '';

export function useHistoryImport(ownerId: string) {
  const client = useQueryClient();
  const [newImportId, setNewImportId] = useState('');
  const unfinishedId = useRef('');
  // Searches the cache until it finds an id, then keeps it. The import therefore stays on show
  // after it has ended, when a new search would skip it. The id of an upload made during this
  // visit takes precedence.
  unfinishedId.current ||= unfinishedImport(client);
  const importId = newImportId || unfinishedId.current;
  const [phase, setPhase] = useState<Phase | null>(null);
  const [failure, setFailure] = useState<TextKey | null>(null);
  const isRunning = useRef(false);

  const { data: current } = useQuery({
    queryKey: importKey(importId),
    queryFn: () => api.getHistoryImport(importId),
    enabled: importId !== '',
    // Gives `false`, and so no further polling, before the first record has arrived and as soon as
    // the state is neither `queued` nor `running`.
    refetchInterval: ({ state: { data } }) => data !== undefined && isInProgress(data) && POLL_MS,
  });

  useKeepAwakeWhile(phase?.name === 'upload');
  useHoldAppUpdates(phase !== null || (current !== undefined && !hasEnded(current)));

  const storeRecord = async (record: HistoryImport) => {
    await showAnswer(client, importKey(record.id), record);
    // Not awaited, and a failure is ignored, so that the import doesn't depend on the snapshot.
    void writeSnapshot().catch(() => {});
  };

  const run = async (work: () => Promise<void>) => {
    // A ref, because a second tap may come before the next render, when state would still have its
    // old value.
    if (isRunning.current) return;
    isRunning.current = true;
    setFailure(null);
    try {
      await work();
    } catch (reason) {
      setFailure(importFailure(reason));
    } finally {
      isRunning.current = false;
      setPhase(null);
    }
  };

  // Answers whether a commit has taken effect. A record that is still `ready` hasn't been started
  // and gives `false`; in any other state the record itself can stand in for the commit's answer.
  const findStartedImport = async (id: string) => {
    const record = await api.getHistoryImport(id);
    return record.state !== 'ready' && record;
  };
  /** The server deletes uploaded files after a while, and the user then has to choose the file again. */
  const forgetIfGone = (id: string, reason: unknown) => {
    if (!isGone(readFailure(reason).status)) return;
    // The cache entry has to go together with both ids. If it stayed, the next render would find
    // the same import again through `||=`.
    client.removeQueries({ queryKey: importKey(id) });
    unfinishedId.current = '';
    setNewImportId('');
  };
  /** Adds the chats of the uploaded file to the account. */
  const commit = async (id: string) => {
    setPhase({ name: 'commit' });
    try {
      await storeRecord(
        await sendOrFind(
          () => api.commitHistoryImport(id),
          () => findStartedImport(id),
        ),
      );
    } catch (reason) {
      forgetIfGone(id, reason);
      // Thrown on so that `run` can show the message.
      throw reason;
    }
  };

  const upload = async (file: LocalFile) => {
    setPhase({ name: 'upload', percent: null });
    // The local file is removed whether the upload succeeds or fails. An error while removing it
    // is swallowed, so it can't replace the result of the upload.
    const record = await api
      .uploadHistoryImport(file, (percent) => setPhase({ name: 'upload', percent }))
      .finally(() => removeFile(file.uri).catch(() => {}));
    // Another user may have signed in during the upload. The record is then neither stored nor
    // committed.
    if (session.getUserId() !== ownerId) return;
    await storeRecord(record);
    // `importId` in this closure keeps its old value until the next render, so the commit below
    // gets the id directly from the record.
    setNewImportId(record.id);
    // If the server needs longer to read the file, the user starts the import with another tap.
    if (record.state === 'ready') await commit(record.id);
  };

  useLostPick(PICKER_NAME, ([file]) => file && run(() => upload(file)));
  const pick = async () => {
    const file = await pickFor(PICKER_NAME, () => picking(pickAnyFile));
    if (!file) return;
    const { uri, name, mimeType } = file;
    await upload({ uri, name: name ?? 'export', mime: mimeType ?? 'application/octet-stream' });
  };

  return {
    current: importId ? current : undefined,
    isBusy: phase !== null,
    uploadProgress: phase?.name === 'upload' ? { percent: phase.percent } : null,
    failure,
    pick: () => void run(pick),
    commit: () => void run(() => commit(importId)),
  };
}
