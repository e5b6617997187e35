import { session, type User } from '@/api/session/session';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { Toasts } from '@/ui/notices/toasts';

/** Stands for the conversation that a new chat doesn't have yet. */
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

/** What a route may ask of the chat. An empty text means the same as none; "1" switches a flag on. */
export type ChatParameters = { readonly [Name in (typeof PARAMETERS)[number]]?: string };

/** A link may name anything, also twice. */
export const readParameters = (given: Readonly<Record<string, unknown>>): ChatParameters =>
  Object.fromEntries(
    PARAMETERS.flatMap((name) => (typeof given[name] === 'string' ? [[name, given[name]]] : [])),
  );

/** What the chat asks of the screen around it. Trials without views give their own. */
export type ChatSurroundings = {
  toast: Toasts;
  /** Changes the route in place. An empty text clears a parameter. */
  setParameters(changes: ChatParameters): void;
  /** Goes on in another chat. */
  openChat(id: string): void;
  openNewChat(): void;
};

export type ChatOpening = {
  user: User;
  conversationId: string;
  parameters: ChatParameters;
  surroundings: ChatSurroundings;
  /** From a search hit: the header leads back there. */
  fromSearch?: boolean;
  /** Inside another surface, which has its own frame. */
  embedded?: boolean;
};

export const chatIdentity = (opening: ChatOpening) => ({
  user: opening.user,
  surroundings: opening.surroundings,
  fromSearch: opening.fromSearch ?? false,
  embedded: opening.embedded ?? false,
});

/** "safe" after a crash while the chat was opening; null until that is known. */
export const entryGuard = () => ({ entryGuardMode: createStore<'normal' | 'safe' | null>(null) });

export const isNewChat = (chat: OpenChat) => chat.conversationId.get() === NEW_CHAT;
export const tempRequested = (chat: OpenChat) => chat.parameters.get().temp === '1';
export const isContextSheet = (chat: OpenChat) => chat.parameters.get().context === '1';

/** The signed-in user is still the one whose chat this is. */
export const isOwnChat = (chat: OpenChat) => session.getUserId() === chat.user.id;

/** Gives the test for work that takes time: does its result still belong on this screen? */
export function stillShown(chat: OpenChat): () => boolean {
  const conversationId = chat.conversationId.get();
  return () => chat.mounted && isOwnChat(chat) && chat.conversationId.get() === conversationId;
}
