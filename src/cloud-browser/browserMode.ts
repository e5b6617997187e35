import { sharedComputerApp } from '@/computers/computerRoutes';
import { cutText } from '@/lib/cutText';
import { isUuid } from '@/lib/isUuid';
import { nameText, textOf } from '@/lib/readers';

const LONGEST_REASON = 120;

export type BrowserMode =
  /** A mini app needs the user to act in its browser; `reason` says why. */
  | { readonly kind: 'app'; readonly app: string; readonly reason: string }
  /** The browser of a chat's owner, shared with the chat's members. */
  | { readonly kind: 'shared'; readonly app: string; readonly chat: string; readonly replyOf: string }
  | { readonly kind: 'own'; readonly chat: string; readonly replyOf: string };

const idOf = (value: unknown) => (isUuid(textOf(value)) ? textOf(value).toLowerCase() : '');

/** `replyOf` in the result is the chat whose running reply the page follows. */
export function readBrowserMode(params: Readonly<Record<string, unknown>>): BrowserMode {
  const app = idOf(params.app);
  if (app) return { kind: 'app', app, reason: cutText(nameText(params.reason) ?? '', LONGEST_REASON) };
  const shared = idOf(params.shared);
  if (shared) {
    const chat = textOf(params.view) || shared;
    return { kind: 'shared', app: sharedComputerApp(shared), chat, replyOf: shared };
  }
  const replyOf = textOf(params.conversationId);
  return { kind: 'own', chat: textOf(params.view) || replyOf, replyOf };
}
