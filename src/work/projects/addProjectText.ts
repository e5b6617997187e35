import { api } from '@/api/api';
import { sendOrFind } from '@/api/request/lostAnswers';
import { sentTextDraft } from '@/composer/drafts/projectDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { isUnanswered } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { stableFileName } from '@/lib/stableFileName';

/** `what` identifies the text being sent; `known` are the ids of the files that the project had before. */
const readSent = record({ what: text, known: list(text) });

/**
 * If the response is lost, looks for the text among the project's files instead of adding it twice. The
 * attempt is stored, so that this also works after an app restart.
 */
export async function addProjectText(projectId: string, title: string, content: string): Promise<void> {
  const place = sentTextDraft(projectId);
  const what = stableFileName(`${title}\n${content}`);
  const readFiles = async () => (await api.getProject(projectId)).files ?? [];
  const bytes = new TextEncoder().encode(content).length;
  const last = readSent(parseJson(keptText(place) ?? ''));
  const before = last?.what === what ? last : null;
  const known = before?.known ?? (await readFiles()).map(({ id }) => id);
  const find = async () => (await readFiles()).find(({ id, size }) => size === bytes && !known.includes(id));

  if (!before || !(await find())) {
    keepText(place, JSON.stringify({ what, known }));
    try {
      await sendOrFind(() => api.addProjectText(projectId, title, content), find);
    } catch (failure) {
      if (!isUnanswered(failure)) keepText(place, null);
      throw failure;
    }
  }
  keepText(place, null);
}
