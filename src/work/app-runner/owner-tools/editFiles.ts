import type { PickedFile } from '@/files/pickedFile';

const MOST_FILES = 8;

/** If a picture is already sent in original size, so are the new ones. */
export function withPicked(
  files: readonly PickedFile[],
  picked: readonly PickedFile[],
): readonly PickedFile[] {
  const isFull = files.some(({ isImage, original }) => isImage && original);
  const more = picked.map((file) => (isFull && file.isImage ? { ...file, original: true } : file));
  return [...files, ...more].slice(0, MOST_FILES);
}

export function withOtherSize(files: readonly PickedFile[]): readonly PickedFile[] {
  const original = !files.some((file) => file.isImage && file.original);
  return files.map((file) => (file.isImage ? { ...file, original } : file));
}
