import { keptApiUrls } from '@/api/origins/apiOrigins';

/** JSON text of a copy kept on the device: no address in it carries the access token. */
export function storedJson(value: unknown): string {
  const json = JSON.stringify(value) ?? 'null';
  // Looking at every member costs several times as much as writing them all.
  return json.includes('token=') ? JSON.stringify(value, keptApiUrls) : json;
}
