import { openPage } from '@/chat/composer-bar/composerPages';
import type { OpenChat } from '@/chat/openChat';
import { addPicked } from '@/chat/sending/attachments/pickedFiles';
import { takeBackUpload } from '@/chat/sending/attachments/stagedUploads';
import { CHAT_MAX_PHOTOS, type PickedFile } from '@/composer/attachments/pickedFile';
import {
  pickDocuments,
  pickImageFromCamera,
  pickImagesFromLibrary,
  takeInterruptedPick,
} from '@/composer/attachments/pickers';
import type { FileTaker } from '@/composer/input/givenFiles';
import { t } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { changeDraft } from './draft';

/** What goes up of the files that leave is taken back. */
function keepPicked(chat: OpenChat, test: (file: PickedFile, index: number) => boolean) {
  const { files: picked } = chat.draft.get();
  const kept = picked.filter(test);
  changeDraft(chat, { files: kept });
  for (const file of picked) if (!kept.some(({ uri }) => uri === file.uri)) takeBackUpload(chat, file);
}

export const removeStaged = (chat: OpenChat, index: number) =>
  keepPicked(chat, (_, place) => place !== index);

/** A photo of the "+" sheet's strip is unticked. */
export const removeStagedAsset = (chat: OpenChat, libraryId: string) =>
  keepPicked(chat, ({ mediaLibraryId }) => mediaLibraryId !== libraryId);

/** All pictures of a message go out at full size, or none. */
export function toggleOriginal(chat: OpenChat) {
  const { files } = chat.draft.get();
  const original = !files.some((file) => file.isImage && file.original);
  // They go up once more, in their other form.
  for (const file of files) if (file.isImage) takeBackUpload(chat, file);
  changeDraft(chat, { files: files.map((file) => (file.isImage ? { ...file, original } : file)) });
}

/** Answers whether something was chosen. */
function add(chat: OpenChat, files: readonly PickedFile[]): boolean {
  addPicked(chat, files);
  return files.length > 0;
}

export async function onCamera(chat: OpenChat) {
  const photo = await pickImageFromCamera();
  return add(chat, photo ? [photo] : []);
}

export async function onAllPhotos(chat: OpenChat) {
  const pictures = chat.draft.get().files.filter(({ isImage }) => isImage);
  const limit = Math.max(1, CHAT_MAX_PHOTOS - pictures.length);
  return add(chat, await pickImagesFromLibrary({ includeVideos: true, limit }));
}

export const onFiles = async (chat: OpenChat) => add(chat, await pickDocuments());

/** What is pasted or dropped. */
export const fileTaker = (chat: OpenChat): FileTaker => ({
  onFiles: (files) => addPicked(chat, files),
  onFilesLost: () => chat.surroundings.toast.show(t('chat.attachmentFailed'), 'error'),
});

/** The system may end the app behind its photo picker: the first chat after that gets what was chosen. */
export function takeLostPick(chat: OpenChat): undefined {
  void takeInterruptedPick().then((files) => addPicked(chat, files));
}

const KEYBOARD_GOES_MS = 450;

/** Opens the "+" sheet, on phones once the keyboard has made room for it. */
export function openAddSheet(chat: OpenChat) {
  const isUp = keyboard.frame() !== null;
  keyboard.dismiss();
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
  // Who goes on typing doesn't want the sheet any more.
  const stops = [keyboard.subscribe('hide', open), keyboard.subscribe('show', end)];
}
