import { keptApiUrls } from '@/api/origins/apiOrigins';

/** JSON for storage on the device, without access tokens in addresses. */
export function storedJson(value: unknown): string {
  const json = JSON.stringify(value) ?? 'null';
  // The replacer makes this several times slower, so it is only used if there may be a token.
  return json.includes('token=') ? JSON.stringify(value, keptApiUrls) : json;
}
