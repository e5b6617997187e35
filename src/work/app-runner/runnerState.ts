import { withEllipsis } from '@/lib/cutText';
import { parseUrl } from '@/lib/parseUrl';
import { siteEnd } from '@/lib/siteEnd';
import type { RunnerGate } from './appAccess';
import type { AppRuntime } from './appMessages';
import type { Dashboard, RunningApp } from './runnerAddresses';

export type RunnerAccess =
  | { readonly status: 'asking' }
  | { readonly status: 'open' }
  | { readonly status: 'refused'; readonly gate: RunnerGate }
  /** Nobody answered whether the app may be opened. */
  | { readonly status: 'unknown' };

export type RunnerState = {
  readonly app: RunningApp;
  readonly access: RunnerAccess;
  /** What the web view was built with; each load builds a new one. */
  readonly load: { readonly address: string; readonly at: number } | null;
  readonly isLoading: boolean;
  readonly hasFailed: boolean;
  /** An app of this user; null until the server has said so. */
  readonly isOwned: boolean | null;
  readonly runtime: AppRuntime;
  /** The user wants the header back, whatever the app wishes. */
  readonly hasLeftFullScreen: boolean;
  readonly pageTitle: string;
  /** The public address of the page; "" without one. */
  readonly shareUrl: string;
  readonly dashboard: Dashboard | null;
  readonly isEditing: boolean;
};

export const mayFillScreen = ({ app, runtime, dashboard, load, hasFailed }: RunnerState): boolean =>
  app.isMiniApp && runtime.display === 'immersive' && !dashboard && load !== null && !hasFailed;

export const fillsScreen = (state: RunnerState): boolean =>
  mayFillScreen(state) && !state.hasLeftFullScreen && !state.isEditing;

export const wantedOrientation = ({ dashboard, runtime }: RunnerState) =>
  dashboard ? 'portrait' : runtime.orientation;

/** What an app stores lies under this name, apart from other apps of the same site. */
export const storageName = ({ isMiniApp, token, siteHost }: RunningApp): string =>
  isMiniApp ? token || siteHost : 'pages';

/** What stands in the header; "" when nobody knows. A page of others can't be given a name by who links to it. */
export function runnerTitle({ app, pageTitle }: RunnerState, given: string): string {
  if (!app.isMiniApp) return siteEnd(parseUrl(app.startUrl)?.host ?? '');
  return given || pageTitle;
}

/** The same above the page. There, the name of a site stands for a page of the web. */
export function runnerHeading(state: RunnerState, given: string, kind: string): string {
  const title = runnerTitle(state, given);
  if (!state.app.isMiniApp) return title || kind;
  const isStrangers = state.load !== null && !state.isOwned;
  return isStrangers ? runnerSign(state, given, kind) : title || kind;
}

/** A longer name could ask for something, and pass for a question of ours. */
const LONGEST_NAME = 40;

/** What an app goes by where no header stands above it. What it is comes first, whatever it calls itself. */
export function runnerSign(state: RunnerState, given: string, kind: string): string {
  const title = runnerTitle(state, given);
  // Of a site, the end counts.
  const name = state.app.isMiniApp ? withEllipsis(title, LONGEST_NAME) : title;
  return [kind, name].filter(Boolean).join(' · ');
}

type Visitor = { isSignedIn: boolean; givenTitle: string };

/** What stands in place of the app. To a visitor whose page doesn't come for no known reason, a sign-in may help. */
export function runnerGate(
  { access, app, hasFailed }: RunnerState,
  { isSignedIn, givenTitle }: Visitor,
): RunnerGate | null {
  if (access.status === 'refused') {
    const { gate } = access;
    return gate.kind === 'password' ? { ...gate, title: gate.title || givenTitle || null } : gate;
  }
  return hasFailed && app.isMiniApp && !isSignedIn ? { kind: 'expired' } : null;
}
