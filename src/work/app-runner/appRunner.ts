import { api } from '@/api/api';
import type { OpenSharedAppReply } from '@/api/endpoints/work/miniApps';
import { isTemporaryFailure } from '@/api/request/apiError';
import { parseUrl } from '@/lib/parseUrl';
import { nameText } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { takeLinkPassword } from '@/render/links/linkPasswords';
import {
  isMiniAppUrl,
  miniAppSiteHost,
  miniAppSiteLaunch,
  miniAppSiteShareUrl,
  miniAppTokenFromUrl,
} from '@/render/links/miniAppLinks';
import { runnerGateFor } from './appAccess';
import { playAppHaptic } from './appHaptics';
import { type AppNews, DEFAULT_APP_RUNTIME, normalizeAppRuntime, readAppMessage } from './appMessages';
import type { GivenFile } from './givenFiles';
import { decideNavigation, type Navigation } from './navigationRules';
import {
  addressToLoad,
  type Dashboard,
  hasTicket,
  NO_PLACES,
  placesAfter,
  withoutTicket,
} from './runnerAddresses';
import type { RunnerState } from './runnerState';

/** A web page that takes longer to load opens in the system's browser. */
const PAGE_PATIENCE_MS = 12_000;

export type RunnerScreen = {
  /** The app can't be opened: shows a message and leaves the screen. */
  giveUp(): void;
  /** With `instead`, the other app replaces this one, which has nothing to show. */
  runAnother(address: string, instead: boolean): void;
  /** Opens an address in the system's browser. With `instead`, the runner's screen closes. */
  openExternally(address: string, instead: boolean): void;
  showBrowser(token: string, reason: string): void;
  tellPage(type: AppNews): void;
  endFullscreenPart(): void;
  shareFile(file: GivenFile | null): void;
};

/**
 * One running app or web page. `runnerAddresses.ts` chooses the address to load, `navigationRules.ts` decides
 * which addresses the page may open, and `appMessages.ts` reads the page's messages.
 */
export function createAppRunner(startUrl: string, isSignedIn: boolean, screen: () => RunnerScreen) {
  const isMiniApp = isMiniAppUrl(startUrl);
  const state = createStore<RunnerState>({
    app: {
      startUrl,
      isMiniApp,
      token: miniAppTokenFromUrl(startUrl) ?? '',
      siteHost: miniAppSiteHost(startUrl) ?? '',
    },
    gate: null,
    load: null,
    isLoading: startUrl !== '',
    hasFailed: false,
    isOwned: null,
    runtime: DEFAULT_APP_RUNTIME,
    hasLeftFullScreen: false,
    hasFullscreenPart: false,
    pageTitle: '',
    shareUrl: '',
    dashboard: null,
    isEditing: false,
  });
  let browserTimer: ReturnType<typeof setTimeout> | undefined;
  let places = NO_PLACES;
  let isOver = false;
  let hasPage = false;
  let hasRequestedDisplay = false;
  let showsBrowser = false;

  const set = (next: Partial<RunnerState>) => state.set({ ...state.get(), ...next });

  function load(next: Partial<RunnerState> = {}) {
    const { app, dashboard } = { ...state.get(), ...next };
    const at = Math.max(Date.now(), (state.get().load?.at ?? 0) + 1);
    hasRequestedDisplay = false;
    hasPage = false;
    set({
      ...next,
      gate: null,
      load: { address: addressToLoad(app, places, dashboard, at), at },
      isLoading: true,
      hasFailed: false,
      hasLeftFullScreen: false,
      hasFullscreenPart: false,
    });
    clearTimeout(browserTimer);
    if (!isMiniApp) browserTimer = setTimeout(openInBrowser, PAGE_PATIENCE_MS);
  }

  function openInBrowser() {
    clearTimeout(browserTimer);
    set({ isLoading: false });
    screen().openExternally(startUrl, true);
  }

  function applyReply(reply: OpenSharedAppReply) {
    const { app } = state.get();
    const site = miniAppSiteLaunch(reply);
    places = {
      resumeUrl: site?.access || reply.access_url || '',
      lastAppPageUrl: site?.launch || reply.launch_url || reply.app_url || startUrl,
      lastSitePageUrl: '',
    };
    load({
      app: {
        ...app,
        token: app.token || miniAppTokenFromUrl(reply.app_url ?? '') || '',
        siteHost: site?.host ?? '',
      },
      isOwned: reply.owned ?? false,
      runtime: normalizeAppRuntime(reply.runtime),
      shareUrl: miniAppSiteShareUrl(reply, startUrl),
    });
  }

  /** Reloads the page that the user is on. */
  async function reload(next: Partial<RunnerState> = {}) {
    if (places.lastSitePageUrl) places = { ...places, resumeUrl: places.lastSitePageUrl };
    if (!hasTicket(places.resumeUrl)) return load(next);
    // The ticket may have expired, so the server is asked for a new one.
    set({ ...next, isLoading: true });
    const reply = await api.openSharedApp(startUrl).catch(() => null);
    if (isOver) return;
    if (reply) applyReply(reply);
    else load();
  }

  async function open() {
    if (!startUrl) return;
    if (!isMiniApp || !isSignedIn) return load();
    set({ gate: null, load: null, isLoading: true, hasFailed: false });
    try {
      const given = takeLinkPassword(startUrl);
      const opened = given && (await api.openSharedApp(startUrl, given).catch(() => null));
      const reply = opened || (await api.openSharedApp(startUrl));
      if (!isOver) applyReply(reply);
    } catch (failure) {
      if (isOver) return;
      const gate = runnerGateFor(failure);
      const isTemporary = isTemporaryFailure(failure);
      set({ gate, isLoading: false, hasFailed: !gate && isTemporary });
      if (!gate && !isTemporary) screen().giveUp();
    }
  }

  async function unlock(password: string) {
    try {
      const reply = await api.openSharedApp(startUrl, password);
      if (!isOver) applyReply(reply);
    } catch (failure) {
      const gate = runnerGateFor(failure);
      if (!gate || gate.kind === 'password') throw failure;
      set({ gate });
    }
  }

  return {
    state,
    open,
    unlock,
    reload,
    /** For sharing and reporting: the address without this user's access ticket. */
    publicAddress: withoutTicket(startUrl),

    mayOpen(navigation: Navigation): boolean {
      const verdict = decideNavigation(state.get().app, navigation);
      if (verdict === 'run') screen().runAnother(navigation.address, !hasPage);
      if (verdict === 'open externally') screen().openExternally(navigation.address, !hasPage);
      return verdict === 'stay';
    },

    noteOpened(address: string, title: string) {
      hasPage = true;
      const { app, dashboard, pageTitle } = state.get();
      if (!dashboard) places = placesAfter(places, app, address);
      const name = nameText(title);
      if (name && name !== pageTitle) set({ pageTitle: name });
    },
    noteLoaded() {
      clearTimeout(browserTimer);
      // Browsers don't report `noteOpened`.
      hasPage = true;
      set({ isLoading: false });
    },
    /**
     * `status` is the HTTP status, or 0 without a response. After a 4xx the server's own page stays visible,
     * because it explains the refusal and may ask for a password.
     */
    noteFailed(status = 0) {
      clearTimeout(browserTimer);
      set({ isLoading: false, hasLeftFullScreen: true, hasFailed: status < 400 || status >= 500 });
    },
    openInBrowser,

    receiveMessage(text: string, origin: string, isInFront: boolean) {
      const { app, load } = state.get();
      // Iframes of other origins inside the page can post messages, too.
      if (origin !== parseUrl(load?.address ?? '')?.origin) return;
      const message = readAppMessage(text);
      if (message?.type === 'haptic' && isMiniApp && isInFront) playAppHaptic(message.kind);
      if (message?.type === 'fullscreen') set({ hasFullscreenPart: message.isOn });
      if (message?.type === 'file' && isInFront) screen().shareFile(message.file);
      if (message?.type === 'runtime') {
        // The page's first request after a load only repeats how the page was opened. A later request brings
        // back full screen after the user has left it.
        set({ runtime: message.runtime, ...(hasRequestedDisplay && { hasLeftFullScreen: false }) });
        hasRequestedDisplay = true;
      }
      if (message?.type === 'browser' && isSignedIn && app.token && !showsBrowser) {
        showsBrowser = true;
        screen().tellPage('duriv:browser-open');
        screen().showBrowser(app.token, message.reason);
      }
    },
    noteReturn() {
      if (!showsBrowser) return;
      showsBrowser = false;
      screen().tellPage('duriv:browser-closed');
    },

    showDashboard: (dashboard: Dashboard | null) => reload({ dashboard }),
    leaveFullScreen: () => set({ hasLeftFullScreen: true }),
    endFullscreenPart() {
      set({ hasFullscreenPart: false });
      screen().endFullscreenPart();
    },
    fillScreen: () => set({ hasLeftFullScreen: false, isEditing: false }),
    setEditing: (isEditing: boolean) => set({ isEditing }),
    close() {
      isOver = true;
      clearTimeout(browserTimer);
    },
  };
}

export type AppRunner = ReturnType<typeof createAppRunner>;
