import { shareRequestHeaders } from '@/api/addresses/shareAddresses';
import { toApi } from '@/api/origins/apiOrigins';
import { isTemporaryFailure } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { waitForRetry } from '@/cache/queryRetries';
import { parseUrl } from '@/lib/parseUrl';
import { createStore } from '@/lib/store';
import { fileInfo } from '@/platform/files/fileSystem';
import { takeLinkPassword } from '@/render/links/linkPasswords';
import { downloadShareBytes } from './shareDownloads';
import { isShareGateError, type ShareGate, shareGateFor } from './shareGate';

type Headers = Readonly<Record<string, string>>;

type ShareView<Item> =
  | { readonly status: 'loading' }
  | { readonly status: 'refused'; readonly gate: ShareGate }
  | { readonly status: 'shown'; readonly item: Item; readonly headers: Headers };

export type ShareRequests<Item> = {
  read(token: string, unlockToken: string | null): Promise<Item>;
  unlock(token: string, password: string): Promise<{ readonly unlock?: string | null }>;
  /** All addresses of the share begin with this one. */
  address(token: string): string;
};

type Download = { address: string; name: string; onProgress?: (fraction: number) => void };

const LOADING = { status: 'loading' } as const;
const GONE = { status: 'refused', gate: { kind: 'gone' } } as const;

/**
 * The state of a chat or file that the user has opened by a shared link; `token` is "" if the link is
 * invalid. The owner can stop sharing at any time, so pass every failure to `showRefusal`.
 */
export function createShareViewer<Item>(token: string, requests: ShareRequests<Item>) {
  const view = createStore<ShareView<Item>>(token ? LOADING : GONE);
  const closing = new AbortController();
  const downloadedFiles = new Map<string, string>();
  /** Proves that the user knows the password. Never stored on the device. */
  let unlockToken: string | null = null;
  let newestLoad = 0;

  const read = () => requests.read(token, unlockToken);
  const gateOf = (failure: unknown) => shareGateFor(failure, session.getUserId() !== null);
  const refuse = (gate: ShareGate) => {
    downloadedFiles.clear();
    view.set({ status: 'refused', gate });
  };

  const requestHeaders = (): Promise<Headers> => shareRequestHeaders(unlockToken).catch(() => ({}));
  const shownView = async (item: Item): Promise<ShareView<Item>> => ({
    status: 'shown',
    item,
    headers: await requestHeaders(),
  });

  /** A friend's message can contain the password beside the link. */
  async function openWithPasswordFromMessage(): Promise<boolean> {
    const password = takeLinkPassword(token);
    if (!password) return false;
    return unlockWith(password).then(
      () => true,
      () => false,
    );
  }

  async function load() {
    if (!token) return;
    newestLoad += 1;
    const loadNumber = newestLoad;
    const isOutdated = () => closing.signal.aborted || loadNumber !== newestLoad;
    view.set(LOADING);
    // The first request may have refreshed an expired access token, so a second one can succeed.
    const readWithFreshSession = () =>
      read().catch((failure) => {
        if (isOutdated() || gateOf(failure).kind !== 'expired') throw failure;
        return read();
      });
    for (let failures = 1; !isOutdated(); failures += 1) {
      try {
        const loaded = await shownView(await readWithFreshSession());
        if (!isOutdated()) view.set(loaded);
        return;
      } catch (failure) {
        if (isOutdated()) return;
        if (gateOf(failure).kind === 'password' && (await openWithPasswordFromMessage())) return;
        refuse(gateOf(failure));
        if (!isTemporaryFailure(failure)) return;
        await waitForRetry(failures);
      }
    }
  }

  async function unlockWith(password: string) {
    unlockToken = (await requests.unlock(token, password)).unlock || unlockToken;
    downloadedFiles.clear();
    try {
      const loaded = await shownView(await read());
      if (!closing.signal.aborted) view.set(loaded);
    } catch (failure) {
      const gate = gateOf(failure);
      if (gate.kind === 'password' || gate.kind === 'failed') throw failure;
      if (!closing.signal.aborted) refuse(gate);
    }
  }

  /** The access token and the unlock token are only sent to addresses of this share. */
  function checkedAddress(address: string): string {
    // Parsed first, because "../" could lead to another address.
    const target = parseUrl(toApi(address))?.href;
    const shareAddress = parseUrl(requests.address(token))?.href;
    if (!target || !shareAddress || !target.startsWith(shareAddress))
      throw new Error('Not a part of this share');
    return target;
  }

  const download = async ({ address, name, onProgress }: Download): Promise<string> =>
    downloadShareBytes(checkedAddress(address), name, unlockToken, {
      onProgress,
      // Any request to the API also refreshes an expired access token.
      refreshSession: read,
      signal: closing.signal,
    });

  return {
    token,
    view,
    load,
    unlockWith,
    download,

    /** Downloads a file once. Later calls only check that the user may still see the file. */
    async downloadOnce(key: string, file: Download): Promise<string> {
      const earlierPath = downloadedFiles.get(key);
      if (earlierPath) {
        await read();
        if ((await fileInfo(earlierPath)).exists) return earlierPath;
      }
      const tokenAtStart = unlockToken;
      const path = await download(file);
      if (tokenAtStart === unlockToken) downloadedFiles.set(key, path);
      return path;
    },

    /** Returns whether there is a new access token, with which failed pictures can be loaded again. */
    async renewHeaders(): Promise<boolean> {
      const headers = await requestHeaders();
      const current = view.get();
      if (current.status !== 'shown' || current.headers.Authorization === headers.Authorization) return false;
      view.set({ ...current, headers });
      return true;
    },

    /** If the server refuses the whole share, shows the reason and returns true. */
    showRefusal(failure: unknown): boolean {
      if (closing.signal.aborted || !isShareGateError(failure)) return false;
      refuse(gateOf(failure));
      return true;
    },

    isClosed: () => closing.signal.aborted,
    close() {
      closing.abort();
      downloadedFiles.clear();
    },
  };
}

export type ShareViewer<Item> = ReturnType<typeof createShareViewer<Item>>;
