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

export type ShareCalls<Item> = {
  read(token: string, unlock: string | null): Promise<Item>;
  unlock(token: string, password: string): Promise<{ readonly unlock?: string | null }>;
  /** All addresses of the share begin with this one. */
  address(token: string): string;
};

type Download = { address: string; name: string; onProgress?: (fraction: number) => void };

const LOADING = { status: 'loading' } as const;
const GONE = { status: 'refused', gate: { kind: 'gone' } } as const;

/**
 * The state of a chat or file that the user has opened by a shared link; `token` is "" if the link is
 * invalid. The owner can stop sharing at any time, so pass every failure to `endedBy`.
 */
export function createShareViewer<Item>(token: string, calls: ShareCalls<Item>) {
  const view = createStore<ShareView<Item>>(token ? LOADING : GONE);
  const closing = new AbortController();
  const copies = new Map<string, string>();
  /** Proves that the user knows the password. Never stored on the device. */
  let unlock: string | null = null;
  let newestLoad = 0;

  const read = () => calls.read(token, unlock);
  const gateOf = (failure: unknown) => shareGateFor(failure, session.getUserId() !== null);
  const refuse = (gate: ShareGate) => {
    copies.clear();
    view.set({ status: 'refused', gate });
  };

  async function show(item: Item) {
    const headers: Headers = await shareRequestHeaders(unlock).catch(() => ({}));
    return () => view.set({ status: 'shown', item, headers });
  }

  async function openAsGiven(): Promise<boolean> {
    const password = takeLinkPassword(token);
    if (!password) return false;
    return open(password).then(
      () => true,
      () => false,
    );
  }

  async function load() {
    if (!token) return;
    newestLoad += 1;
    const own = newestLoad;
    const isOver = () => closing.signal.aborted || own !== newestLoad;
    view.set(LOADING);
    // The first request may have refreshed an expired access token, so a second one can succeed.
    const readTwice = () =>
      read().catch((failure) => {
        if (isOver() || gateOf(failure).kind !== 'expired') throw failure;
        return read();
      });
    for (let failures = 1; !isOver(); failures += 1) {
      try {
        const draw = await show(await readTwice());
        return isOver() ? undefined : draw();
      } catch (failure) {
        if (isOver() || (gateOf(failure).kind === 'password' && (await openAsGiven()))) return;
        refuse(gateOf(failure));
        if (!isTemporaryFailure(failure)) return;
        await waitForRetry(failures);
      }
    }
  }

  async function open(password: string) {
    unlock = (await calls.unlock(token, password)).unlock || unlock;
    copies.clear();
    try {
      const draw = await show(await read());
      if (!closing.signal.aborted) draw();
    } catch (failure) {
      const gate = gateOf(failure);
      if (gate.kind === 'password' || gate.kind === 'failed') throw failure;
      if (!closing.signal.aborted) refuse(gate);
    }
  }

  /** The user's token and the unlock value are only sent to addresses of this share. */
  function ownAddress(address: string): string {
    // Parsed first, because "../" could lead to another address.
    const [target, own] = [toApi(address), calls.address(token)].map((one) => parseUrl(one)?.href);
    if (!target || !own || !target.startsWith(own)) throw new Error('Not a part of this share');
    return target;
  }

  const download = async ({ address, name, onProgress }: Download): Promise<string> =>
    downloadShareBytes(ownAddress(address), name, unlock, {
      onProgress,
      refreshSession: read,
      signal: closing.signal,
    });

  return {
    token,
    view,
    load,
    open,
    download,

    /** Downloads a file once. Later calls only check that the user may still see the file. */
    async obtain(key: string, file: Download): Promise<string> {
      const known = copies.get(key);
      if (known) {
        await read();
        if ((await fileInfo(known)).exists) return known;
      }
      const opened = unlock;
      const copy = await download(file);
      if (opened === unlock) copies.set(key, copy);
      return copy;
    },

    /** Returns whether there is a new access token, with which failed pictures can be loaded again. */
    async renewHeaders(): Promise<boolean> {
      const headers: Headers = await shareRequestHeaders(unlock).catch(() => ({}));
      const shown = view.get();
      if (shown.status !== 'shown' || shown.headers.Authorization === headers.Authorization) return false;
      view.set({ ...shown, headers });
      return true;
    },

    /** If the server refuses the whole share, shows the reason and returns true. */
    endedBy(failure: unknown): boolean {
      if (closing.signal.aborted || !isShareGateError(failure)) return false;
      refuse(gateOf(failure));
      return true;
    },

    isClosed: () => closing.signal.aborted,
    close() {
      closing.abort();
      copies.clear();
    },
  };
}

export type ShareViewer<Item> = ReturnType<typeof createShareViewer<Item>>;
