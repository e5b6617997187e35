import { decodeUriPart } from '@/lib/uriPart';

/** The URI of a file in a folder. `folder` ends with "/"; `name` may contain any character. */
export const addressIn = (folder: string, name: string): string => `${folder}${encodeURIComponent(name)}`;

/** The URI of the parent folder, with a trailing "/". */
export const folderOf = (uri: string): string => uri.slice(0, uri.replace(/\/$/, '').lastIndexOf('/') + 1);

/** The file's name, decoded. */
export function nameOf(uri: string): string {
  const [address = ''] = uri.replace(/\/$/, '').split(/[?#]/);
  return decodeUriPart(address.slice(address.lastIndexOf('/') + 1));
}
