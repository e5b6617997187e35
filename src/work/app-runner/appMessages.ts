import { type FilePart, LONGEST_FILE_MESSAGE, readFilePart } from '@/files/saving/givenFiles';
import { cutText } from '@/lib/cutText';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import type { SCREEN_LEFT } from '@/platform/pages/screenScript';
import type { ScreenOrientation } from '@/platform/screen/screenOrientation';

/** How an app wants to be shown. */
export type AppRuntime = {
  readonly display: 'standard' | 'immersive';
  readonly orientation: ScreenOrientation;
};

export const DEFAULT_APP_RUNTIME: AppRuntime = { display: 'standard', orientation: 'portrait' };

const HAPTICS = ['light', 'medium', 'heavy', 'success', 'warning', 'error', 'select'] as const;
export type AppHaptic = (typeof HAPTICS)[number];

/** What an app asks of us. */
export type AppHostMessage =
  /** What it doesn't name stays. */
  | { readonly type: 'runtime'; readonly runtime: Partial<AppRuntime> }
  | { readonly type: 'haptic'; readonly kind: AppHaptic }
  /** The user has something to do in the cloud browser. */
  | { readonly type: 'browser'; readonly reason: string }
  /** Of a file for the user. */
  | ({ readonly type: 'file' } & FilePart)
  /** The page is there. */
  | { readonly type: 'begun'; readonly asksPassword: boolean };

/** What a page says of itself, also when the server shows it in place of the app. */
export const TELL_BEGUN = `document.addEventListener('DOMContentLoaded', () => {
  const asksPassword = document.querySelector('[type=password]') !== null;
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'duriv:begun', asksPassword }));
});`;

export type AppNews =
  | 'duriv:browser-open'
  | 'duriv:browser-closed'
  /** The user has left the full screen that the page had asked for. */
  | typeof SCREEN_LEFT;

const LONGEST_REASON = 120;

const fieldsOf = (value: unknown) => (isRecord(value) ? value : {});

export function normalizeAppRuntime(value: unknown): AppRuntime {
  const { display, orientation } = fieldsOf(value);
  return {
    display: display === 'immersive' ? 'immersive' : 'standard',
    orientation: orientation === 'landscape' || orientation === 'any' ? orientation : 'portrait',
  };
}

/** Null for whatever else a page may post. */
export function readAppMessage(text: string): AppHostMessage | null {
  const message = fieldsOf(text.length > LONGEST_FILE_MESSAGE ? null : parseJson(text));
  switch (message.type) {
    case 'duriv:runtime':
      return { type: 'runtime', runtime: normalizeAppRuntime(message.runtime) };
    // From the web's own calls, each of which is about one of them.
    case 'duriv:screen': {
      const { display, orientation } = normalizeAppRuntime(message);
      return { type: 'runtime', runtime: message.orientation ? { orientation } : { display } };
    }
    case 'duriv:haptics': {
      const kind = HAPTICS.find((one) => one === message.kind);
      return kind ? { type: 'haptic', kind } : null;
    }
    case 'duriv:browser': {
      const { op, reason } = message;
      if (op !== 'show') return null;
      return { type: 'browser', reason: typeof reason === 'string' ? cutText(reason, LONGEST_REASON) : '' };
    }
    case 'duriv:file': {
      const part = readFilePart(message);
      return part && { type: 'file', ...part };
    }
    case 'duriv:begun':
      return { type: 'begun', asksPassword: message.asksPassword === true };
    default:
      return null;
  }
}
