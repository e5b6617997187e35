import { record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = { id?: string; token?: string; title?: string; url?: string };

/** What tells the assistant to change the app, or only to look at it. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', { id, token, title, url, intent: id ? 'edit' : 'reference' });

const readReference = record({}, { id: text, token: text, title: text, url: text });
const REFERENCE = /\n?<qelapp>(.*?)<\/qelapp>/s;

/** Takes the app off a message that is about one. */
export function splitAppReference(content: string): { app: AppReference | null; body: string } {
  const [whole, json = ''] = REFERENCE.exec(content) ?? [];
  if (whole === undefined) return { app: null, body: content };
  const { id, token, title, url } = readReference(jsonBody(json)) ?? {};
  const app = {
    id: id ?? undefined,
    token: token ?? undefined,
    title: title ?? undefined,
    url: url ?? undefined,
  };
  return { app, body: content.replace(whole, '') };
}
