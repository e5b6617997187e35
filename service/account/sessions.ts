/*
 * Issues, renews and ends sessions, and finds the account behind an access token. A session stores
 * just a hash of its refresh token, while the short-lived access token is a signed JWT that names
 * the session. Renewal replaces the refresh hash and remembers the previous one for a minute. Both
 * kinds of token depend on the state's tokenSecret, so a new secret voids all access tokens.
 */
import { createHash, createHmac, randomBytes, randomUUID, timingSafeEqual } from 'node:crypto';
import { isRecord } from '../core/http';
import { MINUTE } from '../core/time';
import type { Account, AccountState, Session } from './state';

const ACCESS_TOKEN_SECONDS = 5 * 60;
const ANSWER_LOST_MS = MINUTE;

type TokenPair = { access_token: string; refresh_token: string };

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex');
const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
const signature = (secret: string, text: string) => createHmac('sha256', secret).update(text).digest();

function accessToken({ tokenSecret }: AccountState, sessionId: string) {
  const exp = Math.floor(Date.now() / 1000) + ACCESS_TOKEN_SECONDS;
  // The random jti makes two tokens of the same session differ even within one second.
  const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ sid: sessionId, exp, jti: randomUUID() })}`;
  return `${content}.${signature(tokenSecret, content).toString('base64url')}`;
}

export function startSession(state: AccountState, account: Account): TokenPair {
  const refreshToken = randomBytes(32).toString('base64url');
  const session = { id: randomUUID(), accountId: account.id, refreshHash: hashOf(refreshToken) };
  state.sessions.push(session);
  return { access_token: accessToken(state, session.id), refresh_token: refreshToken };
}

function sessionOf({ sessions }: AccountState, refreshHash: string): Session | undefined {
  // A replaced token matches only while its replacement is less than a minute old.
  const isJustRenewed = ({ renewed }: Session) =>
    renewed?.hash === refreshHash && renewed.at > Date.now() - ANSWER_LOST_MS;
  return sessions.find((one) => one.refreshHash === refreshHash || isJustRenewed(one));
}

/**
 * New tokens for a refresh token. If the answer was lost, the old refresh token gives the same new one for
 * another minute.
 */
export function renewSession(state: AccountState, refreshToken: string): TokenPair | null {
  const hash = hashOf(refreshToken);
  const session = sessionOf(state, hash);
  if (!session) return null;
  // Derived from the old token instead of drawn at random, so a repeated request gets the same
  // successor without the service storing it in the clear.
  const next = signature(state.tokenSecret, refreshToken).toString('base64url');
  // False for a repeat with the replaced token: the session stays as it is and the minute isn't
  // extended. If A gave B and B then gives C, the remembered hash is B's, and A stops working at
  // once.
  if (session.refreshHash === hash) {
    session.refreshHash = hashOf(next);
    session.renewed = { hash, at: Date.now() };
  }
  return { access_token: accessToken(state, session.id), refresh_token: next };
}

export function endSession(state: AccountState, refreshToken: string) {
  // Also finds the session by a token replaced within the last minute. An unknown token gives
  // undefined, and the filter then removes nothing.
  const ended = sessionOf(state, hashOf(refreshToken));
  state.sessions = state.sessions.filter((one) => one !== ended);
}

export function endAllSessions(state: AccountState, accountId: string) {
  state.sessions = state.sessions.filter((one) => one.accountId !== accountId);
}

/** The account of an access token, or null for one that is forged, expired or signed out. */
export function accountOfToken(state: AccountState, token: string): Account | null {
  const [header, content, sign] = token.split('.');
  if (!header || !content || !sign) return null;
  const given = Buffer.from(sign, 'base64url');
  const right = signature(state.tokenSecret, `${header}.${content}`);
  // timingSafeEqual throws on buffers of different length, so the lengths are compared first.
  if (given.length !== right.length || !timingSafeEqual(given, right)) return null;
  // Parsed only once the signature holds, so the text is JSON that this service wrote.
  const claims: unknown = JSON.parse(Buffer.from(content, 'base64url').toString());
  if (!isRecord(claims) || Number(claims.exp) * 1000 <= Date.now()) return null;
  // Looking the session up makes sign-out take effect at once, though the token itself would last
  // up to five minutes.
  const session = state.sessions.find((one) => one.id === claims.sid);
  return state.accounts.find((account) => account.id === session?.accountId) ?? null;
}
