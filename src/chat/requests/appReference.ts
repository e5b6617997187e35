import type { MessageParts } from '@/composer/drafts/draft';
import { record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = {
  readonly id?: string | null;
  readonly token?: string | null;
  readonly title?: string | null;
  readonly url?: string | null;
};

/** What tells the assistant to change the app, or only to look at it. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', {
    id: id ?? undefined,
    token: token ?? undefined,
    title: title ?? undefined,
    url: url ?? undefined,
    intent: id ? 'edit' : 'reference',
  });

const readReference = record({}, { id: text, token: text, title: text, url: text });
const REFERENCE = /\n?<qelapp>(.*?)<\/qelapp>/s;

/** Takes the app off a message that is about one. */
export function splitAppReference(content: string): { app: AppReference | null; body: string } {
  const [whole, json = ''] = REFERENCE.exec(content) ?? [];
  if (whole === undefined) return { app: null, body: content };
  return { app: readReference(jsonBody(json)) ?? {}, body: content.replace(whole, '') };
}

/** A message as a composer shows it: the app that it is about stands beside the words. */
export function wordsAndApp(content: string): Pick<MessageParts, 'text' | 'pendingApp'> {
  const { app, body } = splitAppReference(content);
  return { text: body, pendingApp: app && { ...app, title: app.title ?? '' } };
}
