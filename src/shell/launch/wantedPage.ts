import { session } from '@/api/session/session';
import { parseJson } from '@/lib/parseJson';
import { number, type Read, record, text } from '@/lib/readers';
import { secureStorage } from '@/platform/storage/secureStorage';
import { isSignInPage } from '@/update/gate/routeRules';
import { routeFromOutside } from '../addresses/outsideRoutes';

/** A window that Android recreates opens within this time; any later start is a new visit. */
const NEXT_WINDOW_MS = 30_000;

const KEY = 'duriv.wantedPage';
const STORED_FOR_MS = 86_400_000;

const readWantedPage = record({ route: text, until: number }, { userId: text });

/** The page that opens next, until the time `until`. With `userId`, it opens only for that user. */
let wanted: Read<typeof readWantedPage> | null = null;
/** Initially true, because the last run may have stored a page. */
let mayBeStored = true;

function setWantedPage(address: string, userId: string | null, until: number) {
  const route = routeFromOutside(address);
  wanted = route === '/' ? null : { route, userId, until };
}

/** Stores the page that a user wanted to open before signing in. */
export function rememberWantedPage(address: string, userId: string | null = null) {
  setWantedPage(address, userId, Infinity);
  if (!wanted) return;
  mayBeStored = true;
  secureStorage
    .setItem(KEY, JSON.stringify({ ...wanted, until: Date.now() + STORED_FOR_MS }))
    .catch(() => {});
}

/**
 * Reads the stored page: Android may have ended the app while the user looked for a sign-in code in another
 * app.
 */
export async function recallWantedPage(): Promise<void> {
  const stored = await secureStorage.getItem(KEY).catch(() => null);
  wanted ??= readWantedPage(parseJson(stored ?? '')) ?? null;
}

/** Call when Android closes the window. If it recreates the window at once, the new one opens the same page. */
export function rememberPageOfWindow(address: string) {
  const userId = session.getUserId();
  const [path = ''] = address.split('?');
  if (userId && !isSignInPage(path)) setWantedPage(address, userId, Date.now() + NEXT_WINDOW_MS);
}

export const wantedPage = (userId: string | null) =>
  wanted && (!wanted.userId || wanted.userId === userId) && Date.now() < wanted.until ? wanted.route : null;

export function forgetWantedPage() {
  if (mayBeStored) secureStorage.removeItem(KEY).catch(() => {});
  mayBeStored = false;
  wanted = null;
}
