import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { session } from '@/api/session/session';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { forgetComposerDraft, keepComposerDraft, readComposerDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { parseJson } from '@/lib/parseJson';
import { mapOf, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { urlWithoutQuery } from './browserRequests';

const readTexts = mapOf(text);

const draftName = (chat: string) => `page-texts:${chat}`;

/** Null for incognito chats, whose texts are kept only in memory. */
const draftOwner = (chat: string) => (isIncognitoChat(chat) ? null : session.getUserId());

/**
 * Set at each change to update all open forms of a request: one may be in a chat, another next to the web
 * page.
 */
const changes = createStore({});

const storedTexts = (chat: string) => readComposerDraft(draftOwner(chat), draftName(chat))?.text ?? '';

const entriesOf = (stored: string) => Object.entries(readTexts(parseJson(stored)) ?? {});

function storeTexts(chat: string, entries: readonly (readonly [string, string])[]) {
  const all = entries.length ? JSON.stringify(Object.fromEntries(entries)) : '';
  keepComposerDraft(draftOwner(chat), draftName(chat), { ...emptyDraft(), text: all });
  changes.set({});
}

/** Texts are stored by web page: if the same page asks again, they are filled in, but never for another page. */
const prefixOf = (card: BrowserLoginRequest) => `${urlWithoutQuery(card) || card.request_id}\n`;

export function useKeptTexts(card: BrowserLoginRequest): ReadonlyMap<string, string> {
  const stored = changes.use(() => storedTexts(card.conversation_id ?? ''));
  const prefix = prefixOf(card);
  return new Map(
    entriesOf(stored).flatMap(([key, value]) =>
      key.startsWith(prefix) ? [[key.slice(prefix.length), value]] : [],
    ),
  );
}

/** Pass null for a text that the web page itself provided, which needn't be stored. */
export function keepTypedText(card: BrowserLoginRequest, field: string, value: string | null) {
  const chat = card.conversation_id ?? '';
  const key = prefixOf(card) + field;
  const others = entriesOf(storedTexts(chat)).filter(([other]) => other !== key);
  storeTexts(chat, value === null ? others : [...others, [key, value]]);
}

export function forgetTypedTexts(card: BrowserLoginRequest) {
  const chat = card.conversation_id ?? '';
  const prefix = prefixOf(card);
  const all = entriesOf(storedTexts(chat));
  const others = all.filter(([key]) => !key.startsWith(prefix));
  if (others.length < all.length) storeTexts(chat, others);
}

export const forgetTypedTextsOf = (chat: string) => forgetComposerDraft(draftOwner(chat), draftName(chat));
