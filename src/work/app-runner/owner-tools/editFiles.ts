import type { PickedFile } from '@/files/pickedFile';

const MAX_FILES = 8;

/** If a picture is already sent in original size, so are the new ones. */
export function withAddedFiles(
  files: readonly PickedFile[],
  picked: readonly PickedFile[],
): readonly PickedFile[] {
  const sendsOriginals = files.some(({ isImage, original }) => isImage && original);
  const more = picked.map((file) => (sendsOriginals && file.isImage ? { ...file, original: true } : file));
  return [...files, ...more].slice(0, MAX_FILES);
}

export function withOriginalSizeToggled(files: readonly PickedFile[]): readonly PickedFile[] {
  const original = !files.some((file) => file.isImage && file.original);
  return files.map((file) => (file.isImage ? { ...file, original } : file));
}
