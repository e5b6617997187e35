import type { RunnerGate } from './appAccess';
import type { AppRuntime } from './appMessages';
import type { Dashboard, RunningApp } from './runnerAddresses';

export type RunnerState = {
  readonly app: RunningApp;
  /** Shown in place of the app when the server refuses access, e.g. a password form. */
  readonly gate: RunnerGate | null;
  /** Null until the server grants access. `at` is the time of the load; a new value remounts the web view. */
  readonly load: { readonly address: string; readonly at: number } | null;
  readonly isLoading: boolean;
  readonly hasFailed: boolean;
  readonly isOwned: boolean | null;
  readonly runtime: AppRuntime;
  readonly hasLeftFullScreen: boolean;
  /** A part of the page, such as a video, fills the phone's screen. */
  readonly hasFullscreenPart: boolean;
  readonly pageTitle: string;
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
 * Separates the stored data of apps and accounts. In browsers this name becomes part of a host name, whose
 * labels have at most 63 characters.
 */
export const storageName = ({ isMiniApp, token, siteHost }: RunningApp, userId = ''): string =>
  `${isMiniApp ? token || siteHost : 'pages'}-${userId.slice(-12)}`.replace(/-$/, '');
