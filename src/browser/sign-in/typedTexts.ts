import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { session } from '@/api/session/session';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { forgetComposerDraft, keepComposerDraft, readComposerDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { parseJson } from '@/lib/parseJson';
import { mapOf, text } from '@/lib/readers';

/** By field of the page. */
export type Texts = ReadonlyMap<string, string>;

const readTexts = mapOf(text);

const nameOf = ({ request_id }: BrowserLoginRequest) => `page-request:${request_id}`;

/** Without an owner, they stay in memory. */
const ownerOf = ({ conversation_id }: BrowserLoginRequest) =>
  isIncognitoChat(conversation_id) ? null : session.getUserId();

export const typedTexts = (card: BrowserLoginRequest): Texts =>
  new Map(
    Object.entries(readTexts(parseJson(readComposerDraft(ownerOf(card), nameOf(card))?.text ?? '')) ?? {}),
  );

export const keepTypedTexts = (card: BrowserLoginRequest, texts: Texts) =>
  keepComposerDraft(ownerOf(card), nameOf(card), {
    ...emptyDraft(),
    text: JSON.stringify(Object.fromEntries(texts)),
  });

/** The request is over. */
export const forgetTypedTexts = (card: BrowserLoginRequest) =>
  forgetComposerDraft(ownerOf(card), nameOf(card));
