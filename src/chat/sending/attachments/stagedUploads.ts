import { api } from '@/api/api';
import type { FileBlock } from '@/api/records/attachmentBlock';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { MAX_FILE_BYTES, type PickedFile } from '@/composer/attachments/pickedFile';
import type { StagedJob } from '@/composer/input/composerDrafts';
import { STAGED_UPLOAD_FAILED, setStagedUpload } from '@/composer/uploads/stagedUploads';
import { subscribeStagedRetry } from '@/composer/uploads/uploadRetries';
import { uploadFile } from './uploadFile';

/** What ends a running upload. They outlive the screen: the next one of the chat takes them over. */
const controls = new WeakMap<StagedJob, AbortController>();

function setUploading({ stagedUploading }: OpenChat, uri: string, uploading: boolean) {
  const uris = new Set(stagedUploading.get());
  if (uploading ? uris.has(uri) : !uris.delete(uri)) return;
  if (uploading) uris.add(uri);
  stagedUploading.set(uris);
}

/** Notes how an upload ends, unless it has been taken back by then. */
function followJob(chat: OpenChat, uri: string, job: StagedJob) {
  setUploading(chat, uri, true);
  void job.then((stored) => {
    if (chat.stagedUploads.get(uri) !== job) return;
    if (!stored) {
      chat.stagedUploads.delete(uri);
      chat.failedStaged.add(uri);
    }
    setUploading(chat, uri, false);
  });
}

/** Uploads a file while its message is still being written. */
export function startStagedUpload(chat: OpenChat, file: PickedFile) {
  const { uri, isImage, size = 0 } = file;
  const isTooLarge = !isImage && size > MAX_FILE_BYTES;
  if (isNewChat(chat) || isTooLarge || chat.stagedUploads.has(uri)) return;
  chat.failedStaged.delete(uri);
  const control = new AbortController();
  const tell = (state: number | null) => {
    if (!control.signal.aborted) setStagedUpload(uri, state);
  };
  tell(0);
  const job: StagedJob = uploadFile(chat.conversationId.get(), file, {
    signal: control.signal,
    onPercent: tell,
    notify: chat.surroundings.toast.info,
  }).then(
    (stored) => {
      tell(null);
      return stored;
    },
    () => {
      tell(STAGED_UPLOAD_FAILED);
      return null;
    },
  );
  controls.set(job, control);
  chat.stagedUploads.set(uri, job);
  followJob(chat, uri, job);
}

/** The file has left the composer: its upload ends, and what the server has of it goes. */
export function takeBackUpload(chat: OpenChat, { uri }: PickedFile) {
  const conversationId = chat.conversationId.get();
  const job = chat.stagedUploads.get(uri);
  chat.failedStaged.delete(uri);
  chat.stagedUploads.delete(uri);
  setUploading(chat, uri, false);
  setStagedUpload(uri, null);
  if (!job) return;
  controls.get(job)?.abort();
  void job.then((stored) => {
    for (const { file_path } of stored ?? []) {
      if (file_path) api.discardStagedFile(conversationId, file_path).catch(() => {});
    }
  });
}

export function retryStaged(chat: OpenChat, file: PickedFile) {
  chat.failedStaged.delete(file.uri);
  startStagedUpload(chat, file);
}

/** What the server has of a file already. Whoever takes it has to send it. */
export async function takeStaged(chat: OpenChat, { uri }: PickedFile): Promise<readonly FileBlock[] | null> {
  const stored = await chat.stagedUploads.get(uri);
  if (!stored?.length) return null;
  chat.stagedUploads.delete(uri);
  return stored;
}

/** Uploads files as soon as they are picked, and those that failed once more when that may help. */
export function stageUploads(chat: OpenChat): () => void {
  const stage = () => {
    for (const file of chat.pickedFiles.get()) {
      if (!chat.failedStaged.has(file.uri)) startStagedUpload(chat, file);
    }
  };
  const stageFailed = () => {
    chat.failedStaged.clear();
    stage();
  };
  for (const [uri, job] of chat.stagedUploads) followJob(chat, uri, job);
  stageFailed();
  const stops = [chat.pickedFiles.subscribe(stage), subscribeStagedRetry(stageFailed)];
  return () => {
    for (const stop of stops) stop();
  };
}
