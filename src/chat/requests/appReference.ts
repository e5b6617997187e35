import type { MessageParts } from '@/composer/drafts/draft';
import { cutText } from '@/lib/cutText';
import { record, text } from '@/lib/readers';
import { jsonBody, tagBlocks, writeBlock } from '@/render/markup/replyMarkup';

type AppReference = {
  readonly id?: string | null;
  readonly token?: string | null;
  readonly title?: string | null;
  readonly url?: string | null;
};

const LONGEST_TITLE = 100;

export const titleInMessage = (title: string): string => cutText(title, LONGEST_TITLE);

/** Names an app in a message. The assistant may edit an app that comes with an id, and only look at others. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', {
    id: id || undefined,
    token: token || undefined,
    title: title == null ? undefined : titleInMessage(title),
    url: url || undefined,
    intent: id ? 'edit' : 'reference',
  });

const readReference = record({}, { id: text, token: text, title: text, url: text });
const isAppTag = (name: string) => name === 'qelapp';

export function splitAppReference(content: string): { app: AppReference | null; body: string } {
  const block = tagBlocks(content, isAppTag).find(({ body }) => body !== null);
  if (!block) return { app: null, body: content };
  const before = content.slice(0, block.start).replace(/\n$/, '');
  return { app: readReference(jsonBody(block.body)) ?? {}, body: before + content.slice(block.end) };
}

export function textAndApp(content: string): Pick<MessageParts, 'text' | 'pendingApp'> {
  const { app, body } = splitAppReference(content);
  return { text: body, pendingApp: app && { ...app, title: app.title ?? '' } };
}
