import { fromBase64 } from '@/lib/base64';
import { shareInBrowser } from '../system/browserShare';
import { downloadAs } from './browserDownload';
import { safeFileName } from './fileNames';
import { displayUri } from './fileSystem';

/** A download may begin late. */
const KEPT_MS = 60_000;

/** At least as a download. */
export const canShareFiles = async (): Promise<boolean> => true;

/** The browser's own way to share, else a download. */
export async function shareFileAs(
  uri: string,
  name: string,
  mime?: string | null,
  isCurrent: () => boolean = () => true,
): Promise<void> {
  if (!isCurrent()) return;
  const safe = safeFileName(name);
  const address = await displayUri(uri);
  const content = await (await fetch(address)).blob();
  if (!isCurrent()) return;
  const files = [new File([content], safe, { type: mime || content.type })];
  if (!(await shareInBrowser({ files }))) downloadAs(address, safe);
}

export const shareVideoAs = shareFileAs;

export async function shareContentAs(base64: string, name: string, mime?: string | null): Promise<void> {
  // Without a type: where it opens in place of being saved, scripts in a page would be ours.
  const address = URL.createObjectURL(new Blob([fromBase64(base64)]));
  setTimeout(() => URL.revokeObjectURL(address), KEPT_MS);
  await shareFileAs(address, name, mime);
}

/** Browsers keep no copies. */
export const forgetSharedFiles = async (): Promise<void> => {};
