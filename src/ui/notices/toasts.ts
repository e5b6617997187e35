import { sanitizeErrorText } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { createStore, type Store } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import { connectionMonitor } from './connectionMonitor';

export type ToastKind = 'error' | 'success' | 'info';
export type Toast = { id: number; text: string; kind: ToastKind; shownAt: number; isFadingOut: boolean };

const SHOWN_MS: Readonly<Record<ToastKind, number>> = { error: 3800, success: 2400, info: 2400 };
export const FADE_OUT_MS = 180;

export type Toasts = {
  show(text: string, kind?: ToastKind): void;
  success(text: string): void;
  info(text: string): void;
  /**
   * Shows a failure in words for users. `textWhenOffline` replaces a network error while the banner about
   * the lost connection is visible.
   */
  error(failure: unknown, textWhenOffline?: string): void;
  /** Shows a text of ours unchanged. `error` rewrites technical terms, and could mistake a name for one. */
  errorAsWritten(text: string): void;
  hide(): void;
};

export function createToasts(): Toasts & { current: Store<Toast | null>; close(): void } {
  const current = createStore<Toast | null>(null);
  let lastId = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function hide() {
    clearTimeout(timer);
    const toast = current.get();
    if (!toast) return;
    current.set({ ...toast, isFadingOut: true });
    timer = setTimeout(() => current.set(null), FADE_OUT_MS);
  }

  /** The time begins again when the user returns from other apps. */
  function hideLater(kind: ToastKind) {
    clearTimeout(timer);
    if (appState.current() === 'active') timer = setTimeout(hide, SHOWN_MS[kind]);
  }

  const stopFollowing = appState.subscribe(() => {
    const toast = current.get();
    if (toast && !toast.isFadingOut) hideLater(toast.kind);
  });

  function display(text: string, kind: ToastKind) {
    hideLater(kind);
    const shown = current.get();
    if (shown && !shown.isFadingOut && shown.text === text && shown.kind === kind) return;
    lastId += 1;
    current.set({ id: lastId, text, kind, shownAt: Date.now(), isFadingOut: false });
  }

  function error(failure: unknown, textWhenOffline?: string) {
    const text = sanitizeErrorText(failure);
    if (text === t('errors.network')) {
      connectionMonitor().noteRequestFailure();
      if (connectionMonitor().networkErrorIsNoise()) {
        if (textWhenOffline) display(textWhenOffline, 'error');
        return;
      }
    }
    display(text, 'error');
  }

  return {
    current,
    show: (text, kind = 'info') => (kind === 'error' ? error(text) : display(text, kind)),
    success: (text) => display(text, 'success'),
    info: (text) => display(text, 'info'),
    error,
    errorAsWritten: (text) => display(text, 'error'),
    hide,
    close() {
      clearTimeout(timer);
      stopFollowing();
    },
  };
}
