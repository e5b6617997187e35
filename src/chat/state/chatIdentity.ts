import { session, type User } from '@/api/session/session';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { Toasts } from '@/ui/notices/toasts';

/** The id of a new chat until its conversation exists. */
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

/** Route parameters of a chat. An empty text means none, "1" is true. */
export type ChatParameters = { readonly [Name in (typeof PARAMETERS)[number]]?: string };

/** A link may contain unknown or repeated parameters. */
export const readParameters = (given: Readonly<Record<string, unknown>>): ChatParameters =>
  Object.fromEntries(
    PARAMETERS.flatMap((name) => (typeof given[name] === 'string' ? [[name, given[name]]] : [])),
  );

/** Tests without views provide their own. */
export type ChatSurroundings = {
  toast: Toasts;
  /** Changes route parameters in place. An empty text removes one. */
  setParameters(changes: ChatParameters): void;
  openChat(id: string): void;
  openNewChat(): void;
};

export type ChatOpening = {
  user: User;
  conversationId: string;
  parameters: ChatParameters;
  surroundings: ChatSurroundings;
  /** Opened from a search result: the back button returns to the search. */
  fromSearch?: boolean;
  embedded?: boolean;
};

export const chatIdentity = (opening: ChatOpening) => ({
  user: opening.user,
  surroundings: opening.surroundings,
  fromSearch: opening.fromSearch ?? false,
  embedded: opening.embedded ?? false,
});

/** "safe" if the app crashed while the chat was opening; null until that is known. */
export const entryGuard = () => ({ entryGuardMode: createStore<'normal' | 'safe' | null>(null) });

export const isNewChat = (chat: OpenChat) => chat.conversationId.get() === NEW_CHAT;
export const tempRequested = (chat: OpenChat) => chat.parameters.get().temp === '1';
export const isContextSheet = (chat: OpenChat) => chat.parameters.get().context === '1';

/** Whether the user for whom the chat was opened is still signed in. */
export const isChatUserSignedIn = (chat: OpenChat) => session.getUserId() === chat.user.id;

/** Returns a test for asynchronous work: whether this screen still shows the same conversation. */
export function stillShown(chat: OpenChat): () => boolean {
  const conversationId = chat.conversationId.get();
  return () => chat.mounted && isChatUserSignedIn(chat) && chat.conversationId.get() === conversationId;
}
