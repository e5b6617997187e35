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
import { playAppHaptic } from './appHaptics';
import { DEFAULT_APP_RUNTIME, type MessageToPage, normalizeAppRuntime, readAppMessage } from './appMessages';
import { decideNavigation, type Navigation } from './navigationRules';
import type { PageDownload } from './pageDownloads';
import {
  addressToLoad,
  type Dashboard,
  hasAccessTicket,
  NO_PAGE_URLS,
  pageUrlsAfter,
  withoutAccessTicket,
} from './runnerAddresses';
import { runnerGateFor } from './runnerGate';
import type { RunnerState } from './runnerState';

/** A web page that takes longer to load opens in the system's browser. */
const PAGE_LOAD_TIMEOUT_MS = 12_000;

export type RunnerScreen = {
  /** The app can't be opened: shows a message and closes the runner. */
  giveUp(): void;
  /** `replacesRunner`: this app has nothing to show, so the user shouldn't come back to it. */
  openOtherApp(address: string, replacesRunner: boolean): void;
  /** Opens an address in the system's browser. */
  openExternally(address: string, closesRunner: boolean): void;
  /** Shows the cloud browser, where the user does what the app asks for in `reason`, e.g. signs in. */
  showBrowser(token: string, reason: string): void;
  postToPage(type: MessageToPage): void;
  exitPageFullscreen(): void;
  /** Null if the page couldn't read the file. */
  shareFile(file: PageDownload | null): void;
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
    pageLoad: null,
    isLoading: startUrl !== '',
    hasFailed: false,
    isOwned: null,
    runtime: DEFAULT_APP_RUNTIME,
    hasLeftFullScreen: false,
    hasFullscreenElement: false,
    pageTitle: '',
    shareUrl: '',
    dashboard: null,
    isEditing: false,
  });
  let loadTimeout: ReturnType<typeof setTimeout> | undefined;
  let pageUrls = NO_PAGE_URLS;
  let isClosed = false;
  let hasShownPage = false;
  let hasRequestedDisplay = false;
  let isCloudBrowserOpen = false;

  const set = (next: Partial<RunnerState>) => state.set({ ...state.get(), ...next });

  function load(next: Partial<RunnerState> = {}) {
    const { app, dashboard } = { ...state.get(), ...next };
    // Never the same as before, also within one millisecond.
    const startedAt = Math.max(Date.now(), (state.get().pageLoad?.startedAt ?? 0) + 1);
    hasRequestedDisplay = false;
    hasShownPage = false;
    set({
      ...next,
      gate: null,
      pageLoad: { address: addressToLoad(app, pageUrls, dashboard, startedAt), startedAt },
      isLoading: true,
      hasFailed: false,
      hasLeftFullScreen: false,
      hasFullscreenElement: false,
    });
    clearTimeout(loadTimeout);
    if (!isMiniApp) loadTimeout = setTimeout(openInBrowser, PAGE_LOAD_TIMEOUT_MS);
  }

  function openInBrowser() {
    clearTimeout(loadTimeout);
    set({ isLoading: false });
    screen().openExternally(startUrl, true);
  }

  function applyReply(reply: OpenSharedAppReply) {
    const { app } = state.get();
    const site = miniAppSiteLaunch(reply);
    pageUrls = {
      // With the access ticket, which lets the user in.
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
    if (pageUrls.lastSitePageUrl) pageUrls = { ...pageUrls, resumeUrl: pageUrls.lastSitePageUrl };
    if (!hasAccessTicket(pageUrls.resumeUrl)) return load(next);
    // The ticket may have expired, so the server is asked for a new one.
    set({ ...next, isLoading: true });
    const reply = await api.openSharedApp(startUrl).catch(() => null);
    if (isClosed) return;
    if (reply) applyReply(reply);
    else load();
  }

  async function open() {
    if (!startUrl) return;
    if (!isMiniApp || !isSignedIn) return load();
    set({ gate: null, pageLoad: null, isLoading: true, hasFailed: false });
    try {
      // A password that was shared along with the link may be wrong or no longer needed.
      const linkPassword = takeLinkPassword(startUrl);
      const replyWithPassword =
        linkPassword && (await api.openSharedApp(startUrl, linkPassword).catch(() => null));
      const reply = replyWithPassword || (await api.openSharedApp(startUrl));
      if (!isClosed) applyReply(reply);
    } catch (failure) {
      if (isClosed) return;
      const gate = runnerGateFor(failure);
      const isTemporary = isTemporaryFailure(failure);
      set({ gate, isLoading: false, hasFailed: !gate && isTemporary });
      if (!gate && !isTemporary) screen().giveUp();
    }
  }

  async function unlock(password: string) {
    try {
      const reply = await api.openSharedApp(startUrl, password);
      if (!isClosed) applyReply(reply);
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
    publicAddress: withoutAccessTicket(startUrl),

    /** Returns whether the page may load the address. Other apps and web sites open elsewhere. */
    handleNavigationRequest(navigation: Navigation): boolean {
      const verdict = decideNavigation(state.get().app, navigation);
      if (verdict === 'run other app') screen().openOtherApp(navigation.address, !hasShownPage);
      if (verdict === 'open externally') screen().openExternally(navigation.address, !hasShownPage);
      return verdict === 'load';
    },

    handleNavigated(address: string, title: string) {
      hasShownPage = true;
      const { app, dashboard, pageTitle } = state.get();
      if (!dashboard) pageUrls = pageUrlsAfter(pageUrls, app, address);
      const name = nameText(title);
      if (name && name !== pageTitle) set({ pageTitle: name });
    },
    handleLoaded() {
      clearTimeout(loadTimeout);
      // Browsers don't report navigations.
      hasShownPage = true;
      set({ isLoading: false });
    },
    /**
     * `status` is the HTTP status, or 0 without a response. After a 4xx the server's own page stays visible,
     * because it explains the refusal and may ask for a password.
     */
    handleLoadError(status = 0) {
      clearTimeout(loadTimeout);
      // Without full screen, the header with its back button is visible.
      set({ isLoading: false, hasLeftFullScreen: true, hasFailed: status < 400 || status >= 500 });
    },
    openInBrowser,

    handleMessage(text: string, origin: string, isInFront: boolean) {
      const { app, pageLoad } = state.get();
      // Iframes of other origins inside the page can post messages, too.
      if (origin !== parseUrl(pageLoad?.address ?? '')?.origin) return;
      const message = readAppMessage(text);
      if (message?.type === 'haptic' && isMiniApp && isInFront) playAppHaptic(message.kind);
      if (message?.type === 'fullscreen') set({ hasFullscreenElement: message.isOn });
      if (message?.type === 'file' && isInFront) screen().shareFile(message.file);
      if (message?.type === 'runtime') {
        // The page's first request after a load only repeats how the page was opened. A later request brings
        // back full screen after the user has left it.
        set({ runtime: message.runtime, ...(hasRequestedDisplay && { hasLeftFullScreen: false }) });
        hasRequestedDisplay = true;
      }
      if (message?.type === 'browser' && isSignedIn && app.token && !isCloudBrowserOpen) {
        isCloudBrowserOpen = true;
        screen().postToPage('duriv:browser-open');
        screen().showBrowser(app.token, message.reason);
      }
    },
    /** The user may be back from the cloud browser. */
    handleScreenFocus() {
      if (!isCloudBrowserOpen) return;
      isCloudBrowserOpen = false;
      screen().postToPage('duriv:browser-closed');
    },

    showDashboard: (dashboard: Dashboard | null) => reload({ dashboard }),
    leaveFullScreen: () => set({ hasLeftFullScreen: true }),
    exitPageFullscreen() {
      set({ hasFullscreenElement: false });
      screen().exitPageFullscreen();
    },
    enterFullScreen: () => set({ hasLeftFullScreen: false, isEditing: false }),
    setEditing: (isEditing: boolean) => set({ isEditing }),
    close() {
      isClosed = true;
      clearTimeout(loadTimeout);
    },
  };
}

export type AppRunner = ReturnType<typeof createAppRunner>;
