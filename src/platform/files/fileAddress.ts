import { readUriPart } from '@/lib/uriPart';

/** Address of something in a folder (which ends with "/"). The name may hold any character. */
export const addressIn = (folder: string, name: string): string => `${folder}${encodeURIComponent(name)}`;

/** Its folder, with the final "/". */
export const folderOf = (uri: string): string => uri.slice(0, uri.replace(/\/$/, '').lastIndexOf('/') + 1);

/** Its name as people write it. */
export function nameOf(uri: string): string {
  const [address = ''] = uri.replace(/\/$/, '').split(/[?#]/);
  return readUriPart(address.slice(address.lastIndexOf('/') + 1));
}
