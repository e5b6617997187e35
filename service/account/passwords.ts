import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

export type HashedPassword = { salt: string; hash: string };

const KEY_BYTES = 32;

export function hashPassword(password: string): HashedPassword {
  const salt = randomBytes(16).toString('hex');
  return { salt, hash: scryptSync(password, salt, KEY_BYTES).toString('hex') };
}

export const isPassword = (password: string, { salt, hash }: HashedPassword) =>
  timingSafeEqual(scryptSync(password, salt, KEY_BYTES), Buffer.from(hash, 'hex'));
