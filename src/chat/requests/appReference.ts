import type { MessageParts } from '@/composer/drafts/draft';
import { cutText } from '@/lib/cutText';
import { record, text } from '@/lib/readers';
import { jsonBody, tagBlocks, writeBlock } from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = {
  readonly id?: string | null;
  readonly token?: string | null;
  readonly title?: string | null;
  readonly url?: string | null;
};

const LONGEST_TITLE = 100;

/** Cut, so that all of a message about the app is in sight in the composer. */
export const titleInMessage = (title: string): string => cutText(title, LONGEST_TITLE);

/** What tells the assistant to change the app, or only to look at it. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', {
    id: id || undefined,
    token: token || undefined,
    title: title == null ? undefined : titleInMessage(title),
    url: url || undefined,
    intent: id ? 'edit' : 'reference',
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
