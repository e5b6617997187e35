import { fileInfo, listFolder, removeFile } from '@/platform/files/fileSystem';
import { addressIn } from './fileAddress';

export async function sizeOnDisk(uri: string): Promise<number | undefined> {
  const info = await fileInfo(uri).catch(() => null);
  return info?.exists && !info.folder ? info.size : undefined;
}

export async function removeOldFiles(folder: string, keptMs: number): Promise<void> {
  const oldest = Date.now() - keptMs;
  for (const name of await listFolder(folder)) {
    const uri = addressIn(folder, name);
    const info = await fileInfo(uri).catch(() => null);
    const isOld = info?.exists && info.modifiedAt > 0 && info.modifiedAt < oldest;
    if (isOld) await removeFile(uri).catch(() => {});
  }
}
