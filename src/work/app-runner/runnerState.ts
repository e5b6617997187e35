import type { AppRuntime } from './appMessages';
import type { Dashboard, RunningApp } from './runnerAddresses';
import type { RunnerGate } from './runnerGate';

export type RunnerState = {
  readonly app: RunningApp;
  /** Shown in place of the app when the server refuses access, e.g. a password form. */
  readonly gate: RunnerGate | null;
  /** Null until the server grants access. Each load has another `startedAt`, which remounts the web view. */
  readonly pageLoad: { readonly address: string; readonly startedAt: number } | null;
  readonly isLoading: boolean;
  readonly hasFailed: boolean;
  /** Whether the app belongs to the user. Null until the server has answered. */
  readonly isOwned: boolean | null;
  readonly runtime: AppRuntime;
  /** The user has left the app's own full screen, which hides the header. */
  readonly hasLeftFullScreen: boolean;
  /** A part of the page, such as a video, fills the phone's screen. */
  readonly hasFullscreenElement: boolean;
  readonly pageTitle: string;
  /** Address of the app's own site, or "". */
  readonly shareUrl: string;
  /** Set while the owner sees the app's dashboard instead of the app. */
  readonly dashboard: Dashboard | null;
  /** The owner has opened the panel in which the assistant is asked for changes. */
  readonly isEditing: boolean;
};

export const mayFillScreen = ({ app, runtime, dashboard, pageLoad, hasFailed }: RunnerState): boolean =>
  app.isMiniApp && runtime.display === 'immersive' && !dashboard && pageLoad !== null && !hasFailed;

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
