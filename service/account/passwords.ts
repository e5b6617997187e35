import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

/** `cost`: how much work a guess takes; Node's own default if missing. */
export type HashedPassword = { salt: string; hash: string; cost?: number };

const KEY_BYTES = 32;

export function hashPassword(password: string, cost?: number): HashedPassword {
  const salt = randomBytes(16).toString('hex');
  return { salt, hash: scryptSync(password, salt, KEY_BYTES, { cost }).toString('hex'), cost };
}

export const isPassword = (password: string, { salt, hash, cost }: HashedPassword) =>
  timingSafeEqual(scryptSync(password, salt, KEY_BYTES, { cost }), Buffer.from(hash, 'hex'));
