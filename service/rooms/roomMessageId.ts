import { createHash } from 'node:crypto';

const URL_NAMESPACE = Buffer.from('6ba7b8119dad11d180b400c04fd430c8', 'hex');

/** Derives the same id from a repeated message, so that it isn't saved twice. */
export function roomMessageId(senderId: string, clientId: string): string {
  const hash = createHash('sha1')
    .update(URL_NAMESPACE)
    .update(`duriv:room-message:${senderId}:${clientId}`)
    .digest()
    .subarray(0, 16);
  hash[6] = ((hash[6] ?? 0) & 0x0f) | 0x50;
  hash[8] = ((hash[8] ?? 0) & 0x3f) | 0x80;
  return hash.toString('hex').replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
}
