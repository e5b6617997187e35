import { api } from '@/api/api';
import { arrived } from '@/api/request/answered';
import { sentTextDraft } from '@/composer/drafts/projectDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { isUnanswered } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { stableFileName } from '@/lib/stableFileName';

/** What was sent, and the files that were there before it. */
const readSent = record({ what: text, known: list(text) });

/**
 * Puts a text among the files of a project: only once, however often an answer is lost. That also holds when the app
 * ends before the answer comes, and finds the text in its form again.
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
      await arrived(() => api.addProjectText(projectId, title, content), find);
    } catch (failure) {
      if (!isUnanswered(failure)) keepText(place, null);
      throw failure;
    }
  }
  keepText(place, null);
}
