import { cutText } from '@/lib/cutText';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { textOf } from '@/lib/readers';
import type { ScreenOrientation } from '@/platform/screen/screenOrientation';
import { type PageDownload, readPageDownload } from './pageDownloads';

/** How an app wants to be shown. "immersive" fills the screen. */
export type AppRuntime = {
  readonly display: 'standard' | 'immersive';
  readonly orientation: ScreenOrientation;
};

export const DEFAULT_APP_RUNTIME: AppRuntime = { display: 'standard', orientation: 'portrait' };

const HAPTICS = ['light', 'medium', 'heavy', 'success', 'warning', 'error', 'select'] as const;
export type AppHaptic = (typeof HAPTICS)[number];

/** A message from the page to the app. */
export type AppHostMessage =
  | { readonly type: 'runtime'; readonly runtime: AppRuntime }
  | { readonly type: 'haptic'; readonly kind: AppHaptic }
  /** The page needs the user in the cloud browser, e.g. to sign in somewhere. */
  | { readonly type: 'browser'; readonly reason: string }
  /** A part of the page, such as a video, has begun or ceased to fill the screen. */
  | { readonly type: 'fullscreen'; readonly isOn: boolean }
  /** The user downloads something that the page has made. Null: it can't be read. */
  | { readonly type: 'file'; readonly file: PageDownload | null };

/** The user has opened or left the cloud browser for which the page has asked. */
export type MessageToPage = 'duriv:browser-open' | 'duriv:browser-closed';

const MAX_REASON_LENGTH = 120;

const fieldsOf = (value: unknown) => (isRecord(value) ? value : {});

export function normalizeAppRuntime(value: unknown): AppRuntime {
  const { display, orientation } = fieldsOf(value);
  return {
    display: display === 'immersive' ? 'immersive' : 'standard',
    orientation: orientation === 'landscape' || orientation === 'any' ? orientation : 'portrait',
  };
}

/** Returns null for other messages, because pages also post messages of their own. */
export function readAppMessage(text: string): AppHostMessage | null {
  const message = fieldsOf(parseJson(text));
  switch (message.type) {
    case 'duriv:runtime':
      return { type: 'runtime', runtime: normalizeAppRuntime(message.runtime) };
    case 'duriv:haptics': {
      const kind = HAPTICS.find((one) => one === message.kind);
      return kind ? { type: 'haptic', kind } : null;
    }
    case 'duriv:browser': {
      const { op, reason } = message;
      if (op !== 'show') return null;
      return {
        type: 'browser',
        reason: typeof reason === 'string' ? cutText(reason, MAX_REASON_LENGTH) : '',
      };
    }
    case 'duriv:fullscreen':
      return { type: 'fullscreen', isOn: message.isOn === true };
    case 'duriv:file':
      return { type: 'file', file: readPageDownload(textOf(message.name), textOf(message.dataUrl)) };
    default:
      return null;
  }
}
