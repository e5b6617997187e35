import { session, type User } from '@/api/session/session';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { Toasts } from '@/ui/notices/toasts';

export const NEW_CHAT = 'new';

const PARAMETERS = [
  'id',
  'temp',
  'context',
  'search',
  'botInbox',
  'draftKey',
  'project',
  'surfaceKind',
  'focus',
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
  // From a link, and from the user's other apps.
  'outsideText',
  'sendText',
  'sendNonce',
  'sharedFilesKey',
  'fileAskText',
  'fileAskNonce',
  'focusMsg',
  'focusQuery',
  'focusRun',
  'hitQuery',
] as const;

/** Route parameters. An empty string means that a parameter isn't set, and "1" means true. */
export type ChatParameters = { readonly [Name in (typeof PARAMETERS)[number]]?: string };

export const readParameters = (given: Readonly<Record<string, unknown>>): ChatParameters =>
  Object.fromEntries(
    PARAMETERS.flatMap((name) => (typeof given[name] === 'string' ? [[name, given[name]]] : [])),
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
export const isContextSheet = (chat: OpenChat) => chat.parameters.get().context === '1';

export const isChatUserSignedIn = (chat: OpenChat) => session.getUserId() === chat.user.id;

/** The returned function tells asynchronous work whether the screen still shows the same conversation. */
export function stillShown(chat: OpenChat): () => boolean {
  const conversationId = chat.conversationId.get();
  return () => chat.mounted && isChatUserSignedIn(chat) && chat.conversationId.get() === conversationId;
}
