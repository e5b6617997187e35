import type { OpenChat } from '@/chat/openChat';
import { cancelSendWait } from '@/chat/state/sendingState';
import { pickFor, takeLostPick } from '@/composer/attachments/lostPicks';
import { pickDocuments, pickImageFromCamera, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import { emptyDraft } from '@/composer/drafts/draft';
import type { FileReceiver } from '@/composer/input/receiveFiles';
import { CHAT_MAX_PHOTOS, type PickedFile } from '@/files/pickedFile';
import { t } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { openPage } from './composerPages';
import { changeDraft } from './draft';
import { addPicked } from './pickedFiles';
import { returnToComposer } from './returnToComposer';
import { takeBackUpload, whileArriving } from './stagedUploads';

function keepPicked(chat: OpenChat, test: (file: PickedFile, index: number) => boolean) {
  const { files: picked } = chat.draft.get();
  const kept = picked.filter(test);
  changeDraft(chat, { files: kept });
  for (const file of picked) if (!kept.some(({ uri }) => uri === file.uri)) takeBackUpload(chat, file);
}

export const removeStaged = (chat: OpenChat, index: number) =>
  keepPicked(chat, (_, place) => place !== index);

export const removeStagedAsset = (chat: OpenChat, libraryId: string) =>
  keepPicked(chat, ({ mediaLibraryId }) => mediaLibraryId !== libraryId);

export function toggleOriginal(chat: OpenChat) {
  const { files } = chat.draft.get();
  const original = !files.some((file) => file.isImage && file.original);
  for (const file of files) if (file.isImage) takeBackUpload(chat, file);
  changeDraft(chat, { files: files.map((file) => (file.isImage ? { ...file, original } : file)) });
}

function addChosen(chat: OpenChat, files: readonly PickedFile[]) {
  if (chat.mounted) addPicked(chat, files);
  else void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), files });
}

const pickerPlace = (chat: OpenChat) => `chat ${chat.conversationId.get()}`;

const add = (chat: OpenChat, choose: () => Promise<readonly PickedFile[]>): Promise<boolean> =>
  whileArriving(
    chat,
    pickFor(pickerPlace(chat), choose).then(
      (files) => {
        addChosen(chat, files);
        return files.length > 0;
      },
      (failure) => {
        cancelSendWait(chat);
        throw failure;
      },
    ),
  );

export const onCamera = (chat: OpenChat) =>
  add(chat, async () => {
    const photo = await pickImageFromCamera();
    return photo ? [photo] : [];
  });

export function onAllPhotos(chat: OpenChat) {
  const pictures = chat.draft.get().files.filter(({ isImage }) => isImage);
  const limit = Math.max(1, CHAT_MAX_PHOTOS - pictures.length);
  return add(chat, () => pickImagesFromLibrary({ includeVideos: true, limit }));
}

export const onFiles = (chat: OpenChat) => add(chat, pickDocuments);

export const fileTaker = (chat: OpenChat): FileReceiver => ({
  onFiles: (files) => addChosen(chat, files),
  onFilesComing: (arrival) => void whileArriving(chat, arrival),
  onFilesLost() {
    cancelSendWait(chat);
    chat.surroundings.toast.show(t('chat.attachmentFailed'), 'error');
  },
});

/** Android may end the app while a picker is open: its chat gets the chosen files when it opens again. */
export function receiveLostPick(chat: OpenChat): undefined {
  void takeLostPick(pickerPlace(chat)).then((files) => addChosen(chat, files));
}

const KEYBOARD_GOES_MS = 450;

export function openAddSheet(chat: OpenChat) {
  const isUp = keyboard.frame() !== null;
  keyboard.makeRoom();
  if (!isUp) return openPage(chat, 'add');
  const end = () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
  const open = () => {
    end();
    if (chat.mounted) openPage(chat, 'add');
  };
  const timer = setTimeout(open, KEYBOARD_GOES_MS);
  const stops = [keyboard.subscribe('hide', open), keyboard.subscribe('show', end)];
}
