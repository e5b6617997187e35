import { shareInBrowser } from '../system/browserShare';
import { downloadAs } from './browserDownload';
import { safeFileName } from './fileNames';
import { displayUri } from './fileSystem';

/** Without a share dialog, the browser downloads the file. */
export const canShareFiles = async (): Promise<boolean> => true;

export async function shareFileAs(
  uri: string,
  name: string,
  mime?: string | null,
  isCurrent: () => boolean = () => true,
): Promise<void> {
  if (!isCurrent()) return;
  const safeName = safeFileName(name);
  const address = await displayUri(uri);
  const content = await (await fetch(address)).blob();
  if (!isCurrent()) return;
  const files = [new File([content], safeName, { type: mime || content.type })];
  if (!(await shareInBrowser({ files }))) downloadAs(address, safeName);
}

export const shareVideoAs = shareFileAs;

export async function saveFileAs(...file: Parameters<typeof shareFileAs>): Promise<boolean> {
  await shareFileAs(...file);
  return false;
}

/** Sharing in browsers leaves no copies. */
export const forgetSharedFiles = async (): Promise<void> => {};
