import { session } from '@/api/session/session';
import { parseJson } from '@/lib/parseJson';
import { number, type Read, record, text } from '@/lib/readers';
import { secureStorage } from '@/platform/storage/secureStorage';
import { NOT_HERE } from '@/update/gate/routeRules';
import { routeFromOutside } from '../addresses/outsideRoutes';

/** A window that Android recreates opens within this time; any later start is a new visit. */
const NEXT_WINDOW_MS = 30_000;

const KEY = 'duriv.wantedPage';
const KEPT_MS = 86_400_000;

const wantedRecord = record({ route: text, until: number }, { userId: text });

let wanted: Read<typeof wantedRecord> | null = null;
/** Initially true, because the last run may have stored a page. */
let mayBeKept = true;

function want(address: string, userId: string | null, until: number) {
  const route = routeFromOutside(address);
  wanted = route === '/' ? null : { route, userId, until };
}

/** Stores the page that a user wanted to open before signing in. With `userId`, only that user is sent there. */
export function rememberWantedPage(address: string, userId: string | null = null) {
  want(address, userId, Infinity);
  const kept = { ...wanted, until: Date.now() + KEPT_MS };
  if (!wanted) return;
  mayBeKept = true;
  secureStorage.setItem(KEY, JSON.stringify(kept)).catch(() => {});
}

/**
 * Reads the stored page: Android may have ended the app while the user looked for a sign-in code in another
 * app.
 */
export async function recallWantedPage(): Promise<void> {
  const kept = await secureStorage.getItem(KEY).catch(() => null);
  wanted ??= wantedRecord(parseJson(kept ?? '')) ?? null;
}

export function rememberPageOfWindow(address: string) {
  const userId = session.getUserId();
  const [path = ''] = address.split('?');
  if (userId && !NOT_HERE.test(path)) want(address, userId, Date.now() + NEXT_WINDOW_MS);
}

export const wantedPage = (userId: string | null) =>
  wanted && (!wanted.userId || wanted.userId === userId) && Date.now() < wanted.until ? wanted.route : null;

export function forgetWantedPage() {
  if (mayBeKept) secureStorage.removeItem(KEY).catch(() => {});
  mayBeKept = false;
  wanted = null;
}
