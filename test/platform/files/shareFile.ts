/** Names of the files shared with other apps. */
export const handedOver: string[] = [];

export const canShareFiles = async () => true;

export async function shareFileAs(
  _uri: string,
  name: string,
  _mime?: string | null,
  isCurrent: () => boolean = () => true,
): Promise<void> {
  if (isCurrent()) handedOver.push(name);
}

export const shareVideoAs = shareFileAs;

export async function saveFileAs(...file: Parameters<typeof shareFileAs>): Promise<boolean> {
  await shareFileAs(...file);
  return true;
}

export async function forgetSharedFiles(): Promise<void> {
  handedOver.length = 0;
}
