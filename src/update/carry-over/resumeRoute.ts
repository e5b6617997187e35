import { session } from '@/api/session/session';
import { parseJson } from '@/lib/parseJson';
import { flag, number, record, text } from '@/lib/readers';
import { LEADS_BACK_TO_SEEN_PAGES } from '@/platform/screen/seenPages';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { launchAfterReload } from './launchAfterReload';

const KEY = 'duriv.update.resumeRoute';
const VALID_MS = 300_000;

const kept = record({}, { id: text, tab: text });
const storedRoute = record(
  { pathname: text, at: number },
  {
    params: kept,
    userId: text,
    /** Saved for a restart that was asked for and did not come. */
    late: flag,
  },
);

const worthKeeping = (name: string, value: unknown): value is string =>
  (name === 'id' || name === 'tab') && typeof value === 'string' && value !== '' && value !== 'new';

/** Keeps the open page for the next run. A browser does so by itself, for each window. Never fails. */
export async function saveResumeRoute(
  pathname: string,
  openParams: Readonly<Record<string, unknown>>,
  late = false,
): Promise<void> {
  if (LEADS_BACK_TO_SEEN_PAGES) return;
  const params = Object.fromEntries(
    Object.entries(openParams).filter(([name, value]) => worthKeeping(name, value)),
  );
  const isNewChat = /assistant|chat/.test(pathname) && !params.id;
  if (!pathname || pathname === '/' || isNewChat) {
    // A late one must not leave an older page behind.
    if (late) await forgetResumeRoute();
    return;
  }
  const userId = session.getUserId() ?? undefined;
  const route = { pathname, params, userId, at: Date.now(), ...(late && { late }) };
  await keyValueStorage.setItem(KEY, JSON.stringify(route)).catch(() => {});
}

export const forgetResumeRoute = (): Promise<void> => keyValueStorage.removeItem(KEY).catch(() => {});

/** The page that was open before the new version came. It is given once, to its user. Never fails. */
export async function claimResumeRoute(
  userId: string,
): Promise<{ pathname: string; params: Readonly<Record<string, string>> } | null> {
  if (LEADS_BACK_TO_SEEN_PAGES) return null;
  try {
    const stored = await keyValueStorage.getItem(KEY);
    if (stored === null) return null;
    await keyValueStorage.removeItem(KEY);
    const route = storedRoute(parseJson(stored));
    if (!route || route.userId !== userId || Date.now() - route.at > VALID_MS) return null;
    if (route.late && !launchAfterReload()) return null;
    const { id, tab } = route.params ?? {};
    const isInPath = route.pathname.endsWith(`/${id}`);
    return { pathname: route.pathname, params: { ...(id && !isInPath && { id }), ...(tab && { tab }) } };
  } catch {
    return null;
  }
}
