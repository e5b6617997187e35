/*
 * Builds and splits file URIs purely as text.
 */
import { decodeUriPart } from '@/lib/uriPart';

export const addressIn = (folder: string, name: string): string => `${folder}${encodeURIComponent(name)}`;

export const folderOf = (uri: string): string => uri.slice(0, uri.replace(/\/$/, '').lastIndexOf('/') + 1);

export function nameOf(uri: string): string {
  const [address = ''] = uri.replace(/\/$/, '').split(/[?#]/);
  return decodeUriPart(address.slice(address.lastIndexOf('/') + 1));
}
