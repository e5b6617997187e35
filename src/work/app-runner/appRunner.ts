import { api } from '@/api/api';
import type { OpenSharedAppReply } from '@/api/endpoints/work/miniApps';
import { isPassing } from '@/api/request/apiError';
import { config } from '@/config';
import type { GivenFile } from '@/files/saving/givenFiles';
import { cutText } from '@/lib/cutText';
import { parseUrl } from '@/lib/parseUrl';
import { nameText } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import { TOUCH_COUNTS_MS } from '@/platform/pages/lockedWebPage';
import { SCREEN_LEFT } from '@/platform/pages/screenScript';
import { takeGivenPassword } from '@/render/links/givenPasswords';
import {
  miniAppSiteHost,
  miniAppSiteLaunch,
  miniAppSiteShareUrl,
  miniAppTokenFromUrl,
} from '@/render/links/miniAppLinks';
import { type RunnerGate, runnerGateFor, visitorGateFor } from './appAccess';
import { playAppHaptic } from './appHaptics';
import { type AppNews, DEFAULT_APP_RUNTIME, normalizeAppRuntime, readAppMessage } from './appMessages';
import { createFileSaver } from './givenFileSaver';
import { decideNavigation, type Navigation } from './navigationRules';
import {
  addressToLoad,
  type Dashboard,
  hasGrant,
  isOnOurServers,
  NO_PLACES,
  placesAfter,
  wasOpenedWithGrant,
  withoutGrant,
} from './runnerAddresses';
import type { RunnerState } from './runnerState';
import { createScreenWishes } from './screenWishes';

/** Pages that take longer do better in the system's browser. */
const PAGE_PATIENCE_MS = 12_000;

const LOADS_AGAIN_MS = 2000;
/** By itself. */
const MOST_LOADS = 3;

const LONGEST_TITLE = 200;

/** What the screen does for the runner. */
export type RunnerScreen = {
  /** The app can't be had. */
  giveUp(): void;
  runAnother(address: string): void;
  /** A page of others, for the system's browser. `instead`: it doesn't come here. */
  handOn(address: string, instead: boolean): void;
  showBrowser(token: string, reason: string): void;
  tellPage(type: AppNews): void;
  /** False when the user doesn't want it, or it failed. */
  saveFile(file: GivenFile, asksFirst: boolean): Promise<boolean>;
};

/** One app or page that runs: what is known of it, where it stands, and what it may do. */
export function createAppRunner(startUrl: string, isSignedIn: boolean, screen: () => RunnerScreen) {
  const isMiniApp = isOnOurServers(startUrl);
  const state = createStore<RunnerState>({
    app: {
      startUrl,
      isMiniApp,
      token: miniAppTokenFromUrl(startUrl) ?? '',
      siteHost: miniAppSiteHost(startUrl) ?? '',
    },
    access: { status: 'asking' },
    load: null,
    isLoading: startUrl !== '',
    hasFailed: false,
    isOwned: null,
    runtime: DEFAULT_APP_RUNTIME,
    hasLeftFullScreen: false,
    pageTitle: '',
    shareUrl: '',
    dashboard: null,
    isEditing: false,
  });
  const timers = createTimers<'patience' | 'again'>();
  let places = NO_PLACES;
  let isOver = false;
  let hasWished = false;
  let showsBrowser = false;
  let isAsking = false;
  /** When a touch of the user has last had an effect. */
  let followedAt = Number.NEGATIVE_INFINITY;
  /** Since the user last asked for the page. */
  let failures = 0;
  /** Why a visitor is about to get another page than the app's. */
  let refusal: RunnerGate | null = null;

  const set = (next: Partial<RunnerState>) => state.set({ ...state.get(), ...next });
  const screenWishes = createScreenWishes(
    () => state.get().runtime,
    (runtime) => set({ runtime }),
  );
  const takeFile = createFileSaver({
    isWished: follows,
    save: async (file) => !isOver && screen().saveFile(file, !file.isTouched || !state.get().isOwned),
  });

  function load(next: Partial<RunnerState> = {}) {
    const { app, dashboard, isOwned } = { ...state.get(), ...next };
    const at = Math.max(Date.now(), (state.get().load?.at ?? 0) + 1);
    // A stranger's begins without the full screen that it was opened for: it has nothing to repeat.
    hasWished = !isOwned;
    set({
      ...next,
      access: { status: 'open' },
      load: { address: addressToLoad(app, places, dashboard, at), at },
      isLoading: true,
      hasFailed: false,
      // Whoever opens a stranger's page sees first whose it is: it may ask for a password in our name.
      hasLeftFullScreen: !isOwned,
    });
    if (!isMiniApp) timers.after('patience', PAGE_PATIENCE_MS, giveToBrowser);
  }

  /** A page of the web that doesn't come, or leads on to another site, which only a browser names. */
  function giveToBrowser() {
    timers.stop('patience');
    set({ isLoading: false });
    screen().handOn(startUrl, true);
  }

  function take(reply: OpenSharedAppReply) {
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

  /** Goes on where the user is. The first page was opened with a ticket that may have run out: it gets a new one. */
  async function reload(next: Partial<RunnerState> = {}) {
    if (places.lastSitePageUrl) places = { ...places, resumeUrl: places.lastSitePageUrl };
    if (!hasGrant(places.resumeUrl)) return load(next);
    set({ ...next, isLoading: true });
    const reply = await api.openSharedApp(startUrl).catch(() => null);
    if (isOver) return;
    if (reply) take(reply);
    else load();
  }

  async function ask() {
    if (isAsking) return;
    isAsking = true;
    try {
      const given = takeGivenPassword(startUrl);
      const opened = given && (await api.openSharedApp(startUrl, given).catch(() => null));
      const reply = opened || (await api.openSharedApp(startUrl));
      if (!isOver) take(reply);
    } catch (failure) {
      if (isOver) return;
      const gate = runnerGateFor(failure);
      set({ isLoading: false, access: gate ? { status: 'refused', gate } : { status: 'unknown' } });
      if (!gate && !isPassing(failure)) screen().giveUp();
    } finally {
      isAsking = false;
    }
  }

  async function open() {
    if (!startUrl) return;
    timers.stop('again');
    if (!isMiniApp || !isSignedIn) return load();
    // What failed keeps its notice until there is something better.
    if (state.get().access.status !== 'unknown') set({ access: { status: 'asking' }, load: null });
    set({ isLoading: true, hasFailed: false });
    await ask();
  }

  /** One failure says little: the page is loaded again where it was, and then with a new ticket. */
  function noteFailed(status?: number) {
    timers.stop('patience');
    refusal = isMiniApp && !isSignedIn ? visitorGateFor(status) : null;
    if (refusal) return;
    set({ isLoading: false, hasFailed: true });
    failures += 1;
    if (failures < MOST_LOADS)
      timers.after('again', LOADS_AGAIN_MS, () => void (failures < 2 ? reload() : open()));
  }

  /** Fails when the password is wrong, or nobody answers. */
  async function unlock(password: string) {
    try {
      const reply = await api.openSharedApp(startUrl, password);
      if (!isOver) take(reply);
    } catch (failure) {
      const gate = runnerGateFor(failure);
      if (!gate || gate.kind === 'password') throw failure;
      set({ access: { status: 'refused', gate } });
    }
  }

  /** A touch leads to one thing: a page could else bury the user under others, or take back what they have just done. */
  function follows(isTouched: boolean): boolean {
    const isNew = isTouched && Date.now() - followedAt >= TOUCH_COUNTS_MS;
    if (isNew) followedAt = Date.now();
    return isNew;
  }

  /** Frames of others in the page can post, too. */
  const isOfApp = (origin: string): boolean => {
    const { siteHost } = state.get().app;
    const isSite = siteHost !== '' && miniAppSiteHost(origin) === siteHost;
    return isMiniApp && (isSite || origin === parseUrl(config.webOrigin)?.origin);
  };

  return {
    state,
    open,
    /** The user wants to see it after all. */
    retry() {
      failures = 0;
      void open();
    },
    /** Nobody has answered so far. Nothing changes on the screen until somebody does. */
    askAgain: () => void ask(),
    unlock,
    reload,
    /** Where a sign-in leads back to. */
    ownRoute: `/app-run?url=${encodeURIComponent(startUrl)}`,
    /** What others get to open and judge. */
    publicAddress: withoutGrant(startUrl),

    mayOpen(navigation: Navigation): boolean {
      const verdict = decideNavigation(state.get().app, navigation);
      const leadsAway = (verdict === 'run' || verdict === 'hand on') && follows(navigation.isTouched);
      if (leadsAway && verdict === 'run') screen().runAnother(navigation.address);
      if (leadsAway && verdict === 'hand on') screen().handOn(navigation.address, false);
      // Many links lead through one site to another: nothing would be shown.
      const isRedirect = !isMiniApp && navigation.isTopFrame && state.get().isLoading;
      if (isRedirect && verdict !== 'stay' && !leadsAway) giveToBrowser();
      return verdict === 'stay';
    },

    noteOpened(address: string, title: string) {
      const { app, dashboard, pageTitle, load } = state.get();
      const isFirst = wasOpenedWithGrant(address, load?.address ?? '');
      if (!dashboard && !isFirst) places = placesAfter(places, app, address);
      const name = nameText(cutText(title, LONGEST_TITLE));
      if (name && name !== pageTitle) set({ pageTitle: name });
    },
    noteLoaded() {
      timers.stop('patience');
      set({ isLoading: false });
    },
    noteFailed,
    noteEndless() {
      failures = MOST_LOADS;
      noteFailed();
    },
    giveToBrowser,

    hear(text: string, origin: string, isTouched: boolean, isInFront: boolean) {
      const message = isOfApp(origin) ? readAppMessage(text) : null;
      switch (message?.type) {
        case 'haptic':
          if (isInFront) playAppHaptic(message.kind);
          return;
        case 'file':
          void takeFile(message, isTouched, isInFront);
          return;
        case 'runtime':
          // The first wish of a page only repeats what it was opened with. Others lead back there by a touch.
          if (hasWished && state.get().hasLeftFullScreen && follows(isTouched))
            set({ hasLeftFullScreen: false });
          hasWished = true;
          screenWishes.follow(message.runtime);
          return;
        case 'begun':
          // Its password opens the app right there.
          if (refusal && !message.asksPassword)
            set({ isLoading: false, access: { status: 'refused', gate: refusal } });
          refusal = null;
          return;
        case 'browser': {
          const { token } = state.get().app;
          if (!isSignedIn || !token || !follows(isTouched)) return;
          showsBrowser = true;
          screen().tellPage('duriv:browser-open');
          screen().showBrowser(token, message.reason);
        }
      }
    },
    /** The user sees the app again. */
    noteReturn() {
      if (!showsBrowser) return;
      showsBrowser = false;
      screen().tellPage('duriv:browser-closed');
    },

    showDashboard: (dashboard: Dashboard | null) => reload({ dashboard }),
    leaveFullScreen() {
      // It may have begun with a swipe over the page.
      followedAt = Date.now();
      set({ hasLeftFullScreen: true });
      screen().tellPage(SCREEN_LEFT);
    },
    fillScreen: () => set({ hasLeftFullScreen: false, isEditing: false }),
    setEditing: (isEditing: boolean) => set({ isEditing }),
    close() {
      isOver = true;
      timers.stopAll();
      screenWishes.stop();
    },
  };
}

export type AppRunner = ReturnType<typeof createAppRunner>;
