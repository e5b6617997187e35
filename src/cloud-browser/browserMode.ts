import { sharedComputerApp } from '@/computers/computerRoutes';
import { cutText } from '@/lib/cutText';
import { isUuid } from '@/lib/isUuid';
import { nameText, textOf } from '@/lib/readers';

const MAX_REASON_LENGTH = 120;

/**
 * `chat` is the chat whose browser is shown, and `replyChat` the one whose running reply the page follows; it is
 * empty if the page follows none.
 */
export type BrowserMode =
  /** A mini app needs the user to act in its browser; `reason` says why. */
  | { readonly kind: 'app'; readonly app: string; readonly reason: string }
  /** The browser of a chat's owner, shared with the chat's members. For the server, it is an `app`, too. */
  | { readonly kind: 'shared'; readonly app: string; readonly chat: string; readonly replyChat: string }
  | { readonly kind: 'own'; readonly chat: string; readonly replyChat: string };

const uuidOf = (value: unknown) => (isUuid(textOf(value)) ? textOf(value).toLowerCase() : '');

/** Reads the parameters of a link to the browser's page. */
export function readBrowserMode(params: Readonly<Record<string, unknown>>): BrowserMode {
  const app = uuidOf(params.app);
  if (app) return { kind: 'app', app, reason: cutText(nameText(params.reason) ?? '', MAX_REASON_LENGTH) };
  const shared = uuidOf(params.shared);
  if (shared) {
    const chat = textOf(params.view) || shared;
    return { kind: 'shared', app: sharedComputerApp(shared), chat, replyChat: shared };
  }
  const replyChat = textOf(params.conversationId);
  return { kind: 'own', chat: textOf(params.view) || replyChat, replyChat };
}
