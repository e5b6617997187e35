import type { MessageParts } from '@/composer/drafts/draft';
import { cutText } from '@/lib/cutText';
import { isUuid } from '@/lib/isUuid';
import { record, text } from '@/lib/readers';
import { miniAppAddress, miniAppTokenFromUrl } from '@/render/links/miniAppLinks';
import { jsonBody, tagBlocks, writeBlock } from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = {
  readonly id?: string | null;
  readonly token?: string | null;
  readonly title?: string | null;
  readonly url?: string | null;
};

/** In letters: all of a message about it is in sight when it stands in the composer. */
const LONGEST_TITLE = 100;

/** Anybody may have written a title: no order goes out with its end. */
export const titleInMessage = (title: string): string => cutText(title, LONGEST_TITLE);

/** Too short for an order, and without a gap between words. */
const SHORT_ID = /^[a-z\d]{1,24}$/i;

/** What nobody sees of a message only names the app: anybody may have put words there. */
const onlyId = (id: string | null | undefined) => (id && (isUuid(id) || SHORT_ID.test(id)) ? id : undefined);

function onlyAddress(url: string | null | undefined) {
  const token = miniAppTokenFromUrl(url ?? '');
  return token ? miniAppAddress(token) : undefined;
}

/** What tells the assistant to change the app, or only to look at it. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', {
    id: onlyId(id),
    token: onlyId(token),
    title: title == null ? undefined : titleInMessage(title),
    url: onlyAddress(url),
    intent: onlyId(id) ? 'edit' : 'reference',
  });

const readReference = record({}, { id: text, token: text, title: text, url: text });
const isReference = (name: string) => name === 'qelapp';

/** Takes the app off a message that is about one. */
export function splitAppReference(content: string): { app: AppReference | null; body: string } {
  const block = tagBlocks(content, isReference).find(({ body }) => body !== null);
  if (!block) return { app: null, body: content };
  const before = content.slice(0, block.start).replace(/\n$/, '');
  return { app: readReference(jsonBody(block.body)) ?? {}, body: before + content.slice(block.end) };
}

/** A message as a composer shows it: the app that it is about stands beside the words. */
export function wordsAndApp(content: string): Pick<MessageParts, 'text' | 'pendingApp'> {
  const { app, body } = splitAppReference(content);
  return { text: body, pendingApp: app && { ...app, title: app.title ?? '' } };
}
