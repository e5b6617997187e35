import { shareRequestHeaders } from '@/api/addresses/shareAddresses';
import { toApi } from '@/api/origins/apiOrigins';
import { isTemporaryFailure } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { waitForRetry } from '@/cache/queryRetries';
import { parseUrl } from '@/lib/parseUrl';
import { createStore } from '@/lib/store';
import { fileInfo } from '@/platform/files/fileSystem';
import { takeGivenPassword } from '@/render/links/givenPasswords';
import { downloadShareBytes } from './shareDownloads';
import { isShareGateError, type ShareGate, shareGateFor } from './shareGate';

type Headers = Readonly<Record<string, string>>;

type ShareView<Item> =
  | { readonly status: 'loading' }
  | { readonly status: 'refused'; readonly gate: ShareGate }
  /** `headers` open the pictures of the share. */
  | { readonly status: 'shown'; readonly item: Item; readonly headers: Headers };

/** How one kind of share is asked for. */
export type ShareCalls<Item> = {
  read(token: string, unlock: string | null): Promise<Item>;
  unlock(token: string, password: string): Promise<{ readonly unlock?: string | null }>;
  /** Below it lies everything that belongs to the share. */
  address(token: string): string;
};

type Download = { address: string; name: string; onProgress?: (fraction: number) => void };

const LOADING = { status: 'loading' } as const;
const GONE = { status: 'refused', gate: { kind: 'gone' } } as const;

/** One share that somebody has opened: whether it may be seen, and what was fetched of it. `token`: "" for a bad link. */
export function createShareViewer<Item>(token: string, calls: ShareCalls<Item>) {
  const view = createStore<ShareView<Item>>(token ? LOADING : GONE);
  const closing = new AbortController();
  /** What was downloaded since the last unlocking, by its own key. */
  const copies = new Map<string, string>();
  /** Never leaves the memory. */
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
    const password = takeGivenPassword(token);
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
    // A sign-in that has run out is mostly renewed by the time of the second try.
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

  /** Fails when the password is wrong, or nobody answers. */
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

  /** The token of the reader and the unlock value go to this share alone. */
  function ownAddress(address: string): string {
    // Taken apart first: an address may climb out of its folder.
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

    /** Downloads a file once. Later it only asks whether the file may still be seen. */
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

    /** Pictures that come late may need another access token. Answers whether there is one. */
    async renewHeaders(): Promise<boolean> {
      const headers: Headers = await shareRequestHeaders(unlock).catch(() => ({}));
      const shown = view.get();
      if (shown.status !== 'shown' || shown.headers.Authorization === headers.Authorization) return false;
      view.set({ ...shown, headers });
      return true;
    },

    /** Answers whether a failure ends the view of the whole share, which then says why. */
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
