/*
 * Lists presentation templates, applies them to a deck and exports a deck as files. A template's
 * `key` is what presentationRetheme takes as templateKey.
 */
import { type DeckBody, deckBody } from '@/api/records/generatedFiles';
import { withQuery } from '@/api/request/callPaths';
import { get, post } from '@/api/request/calls';
import { list, member, otherwise, type Read, record, text } from '@/lib/readers';

const template = record({ key: text }, { label: text, bg: text, title_color: text, accent: text });
export type PresentationTemplate = Read<typeof template>;

const exportedFile = record({}, { path: text });

export const presentationCalls = {
  presentationTemplates: () =>
    get('/presentation/templates', otherwise(member('templates', list(template)), [])),
  /** The deck in the template that was chosen for it last; null if none was. Never fails. */
  async presentationRethemeGet(conversationId: string, spec: string): Promise<DeckBody | null> {
    const address = withQuery('/presentation/retheme', { conversation_id: conversationId, spec });
    // Every failure becomes null, so callers can't tell a lost connection from a deck without a
    // chosen template.
    const answer = await get(address, deckBody).catch(() => null);
    // An answer without `pptx` also counts as no deck.
    return answer?.pptx ? answer : null;
  },
  // Unlike presentationRethemeGet, this rejects on failure, so callers must handle errors.
  presentationRetheme: (conversationId: string, spec: string, templateKey: string) =>
    post('/presentation/retheme', { conversation_id: conversationId, spec, template: templateKey }, deckBody),
  // A missing title is sent as null, but an empty one stays an empty string because of ??.
  exportPresentation: (conversationId: string, html: string, title?: string | null) =>
    post(
      '/presentation/export',
      { conversation_id: conversationId, html, title: title ?? null },
      record({}, { pptx: exportedFile, pdf: exportedFile }),
    ),
};
