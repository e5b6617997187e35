import type { RunnerGate } from './appAccess';
import type { AppRuntime } from './appMessages';
import type { Dashboard, RunningApp } from './runnerAddresses';

export type RunnerState = {
  readonly app: RunningApp;
  /** What is shown instead of the app when the server refuses access, e.g. a password form. */
  readonly gate: RunnerGate | null;
  /**
   * The web view's first address; `at` is the time of the load, and a new one remounts the web view. Null
   * until the server grants access.
   */
  readonly load: { readonly address: string; readonly at: number } | null;
  readonly isLoading: boolean;
  readonly hasFailed: boolean;
  /** Whether this user owns the app; null until the server has answered. */
  readonly isOwned: boolean | null;
  readonly runtime: AppRuntime;
  /** The user has left full screen, though the app asks for it. */
  readonly hasLeftFullScreen: boolean;
  readonly pageTitle: string;
  /** The public address of the app's site; "" without a site. */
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

/**
 * The name under which a page's storage is kept, so that apps and accounts don't share data. In browsers it
 * becomes a host name, whose labels have at most 63 characters.
 */
export const storageName = ({ isMiniApp, token, siteHost }: RunningApp, userId = ''): string =>
  `${isMiniApp ? token || siteHost : 'pages'}-${userId.slice(-12)}`.replace(/-$/, '');
