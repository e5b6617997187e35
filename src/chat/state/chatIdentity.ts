import { session, type User } from '@/api/session/session';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { Toasts } from '@/ui/notices/toasts';

export const NEW_CHAT = 'new';

const PARAMETERS = [
  'id',
  // "1" for any chat except the account's main one.
  'temp',
  // "1" for a chat in a sheet above another screen.
  'context',
  // "1" opens the search in the chat.
  'search',
  // "1" for the chat of a bot.
  'botInbox',
  // Names the draft of a new chat that doesn't continue the last new one.
  'draftKey',
  // The project to which a new chat will belong.
  'project',
  // Passed on to the server with each message.
  'surfaceKind',
  // "1" opens the keyboard.
  'focus',

  // Put into the composer, or chosen for the next message.
  'createMention',
  'createSkill',
  'sendModel',
  'sendEffort',
  'improveAppId',
  'improveAppToken',
  'improveAppTitle',
  'improveAppUrl',
  'improvePrefill',
  'createPrefill',
  // From a link.
  'outsideText',
  // Shared from another app on the device.
  'sendText',

  // Sent at once. A nonce or key belongs to one request, so that a route that opens again doesn't repeat it.
  'sendNonce',
  'sharedFilesKey',
  'fileAskText',
  'fileAskNonce',

  // The message to scroll to: by its id, by a part of its text, or by the routine's run that wrote it.
  'focusMsg',
  'focusQuery',
  'focusRun',
  // Words of a search to highlight in that message.
  'hitQuery',
] as const;

/** Route parameters. An empty string means that a parameter isn't set, and "1" means true. */
export type ChatParameters = { readonly [Name in (typeof PARAMETERS)[number]]?: string };

export const readParameters = (routeParams: Readonly<Record<string, unknown>>): ChatParameters =>
  Object.fromEntries(
    PARAMETERS.flatMap((name) => (typeof routeParams[name] === 'string' ? [[name, routeParams[name]]] : [])),
  );

type ChatSurroundings = {
  toast: Toasts;
  /** Changes parameters of the current route. An empty string removes one. */
  setParameters(changes: ChatParameters): void;
  openChat(id: string): void;
  openNewChat(): void;
};

export type ChatOpening = {
  user: User;
  conversationId: string;
  parameters: ChatParameters;
  surroundings: ChatSurroundings;
  /** Whether the chat was opened from a search result, to which the back button returns. */
  fromSearch?: boolean;
  /** Whether the chat is shown inside another page. */
  embedded?: boolean;
};

export const chatIdentity = (opening: ChatOpening) => ({
  user: opening.user,
  surroundings: opening.surroundings,
  fromSearch: opening.fromSearch ?? false,
  embedded: opening.embedded ?? false,
});

/** "safe" if opening this chat crashed the app last time; null until that is known. */
export const entryGuard = () => ({ entryGuardMode: createStore<'normal' | 'safe' | null>(null) });

export const isNewChat = (chat: OpenChat) => chat.conversationId.get() === NEW_CHAT;
export const tempRequested = (chat: OpenChat) => chat.parameters.get().temp === '1';
/** A chat about a file, an app or the like, which was opened above that page. */
export const isContextSheet = (chat: OpenChat) => chat.parameters.get().context === '1';

export const isChatUserSignedIn = (chat: OpenChat) => session.getUserId() === chat.user.id;

/** The returned function tells asynchronous work whether the screen still shows the same conversation. */
export function stillShown(chat: OpenChat): () => boolean {
  const conversationId = chat.conversationId.get();
  return () => chat.mounted && isChatUserSignedIn(chat) && chat.conversationId.get() === conversationId;
}
