import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { session } from '@/api/session/session';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { forgetComposerDraft, keepComposerDraft, readComposerDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { parseJson } from '@/lib/parseJson';
import { mapOf, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { placeOfPage } from './browserRequests';

const readTexts = mapOf(text);

const nameOf = (chat: string) => `page-texts:${chat}`;

/** Without an owner, they stay in memory. */
const ownerOf = (chat: string) => (isIncognitoChat(chat) ? null : session.getUserId());

/** Set anew at each change: the same request can be open in a chat and beside its page. */
const changes = createStore({});

const storedTexts = (chat: string) => readComposerDraft(ownerOf(chat), nameOf(chat))?.text ?? '';

const entriesOf = (stored: string) => Object.entries(readTexts(parseJson(stored)) ?? {});

function store(chat: string, entries: readonly (readonly [string, string])[]) {
  const all = entries.length ? JSON.stringify(Object.fromEntries(entries)) : '';
  keepComposerDraft(ownerOf(chat), nameOf(chat), { ...emptyDraft(), text: all });
  changes.set({});
}

/** What a page asks for again finds what was typed there. No other page does. */
const prefixOf = (card: BrowserLoginRequest) => `${placeOfPage(card) || card.request_id}\n`;

/** By field of the page. */
export function useKeptTexts(card: BrowserLoginRequest): ReadonlyMap<string, string> {
  const stored = changes.use(() => storedTexts(card.conversation_id ?? ''));
  const prefix = prefixOf(card);
  return new Map(
    entriesOf(stored).flatMap(([key, value]) =>
      key.startsWith(prefix) ? [[key.slice(prefix.length), value]] : [],
    ),
  );
}

/** Null: as the page has it. */
export function keepTypedText(card: BrowserLoginRequest, field: string, value: string | null) {
  const chat = card.conversation_id ?? '';
  const key = prefixOf(card) + field;
  const others = entriesOf(storedTexts(chat)).filter(([other]) => other !== key);
  store(chat, value === null ? others : [...others, [key, value]]);
}

/** The page has them, or its user wants none of them there. */
export function forgetTypedTexts(card: BrowserLoginRequest) {
  const chat = card.conversation_id ?? '';
  const prefix = prefixOf(card);
  const all = entriesOf(storedTexts(chat));
  const others = all.filter(([key]) => !key.startsWith(prefix));
  if (others.length < all.length) store(chat, others);
}

export const forgetTypedTextsOf = (chat: string) => forgetComposerDraft(ownerOf(chat), nameOf(chat));
