import type { RunnerGate } from './appAccess';
import type { AppRuntime } from './appMessages';
import type { Dashboard, RunningApp } from './runnerAddresses';

export type RunnerState = {
  readonly app: RunningApp;
  /** Stands in place of the app. */
  readonly gate: RunnerGate | null;
  /** What the web view was built with; each load builds a new one. Null until the server lets the user in. */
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

/**
 * What an app stores lies under this name: apart from other apps of the same site, and for each user of the device.
 * Browsers take it for the name of a host, which may have 63 letters.
 */
export const storageName = ({ isMiniApp, token, siteHost }: RunningApp, userId = ''): string =>
  `${isMiniApp ? token || siteHost : 'pages'}-${userId.slice(-12)}`.replace(/-$/, '');
