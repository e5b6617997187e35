import { api } from '@/api/api';
import { sendOrFind } from '@/api/request/lostAnswers';
import { sentTextDraft } from '@/composer/drafts/projectDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { isUnanswered } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { stableFileName } from '@/lib/stableFileName';

/** An attempt to add a text: its hash, and the ids of the files that the project had before. */
const readAttempt = record({ hash: text, earlierFiles: list(text) });

/**
 * If the response is lost, looks for the text among the project's files instead of adding it twice. The
 * attempt is stored, so that this also works after an app restart.
 */
export async function addProjectText(projectId: string, title: string, content: string): Promise<void> {
  const draftName = sentTextDraft(projectId);
  const hash = stableFileName(`${title}\n${content}`);
  const readFiles = async () => (await api.getProject(projectId)).files ?? [];
  const bytes = new TextEncoder().encode(content).length;
  const storedAttempt = readAttempt(parseJson(keptText(draftName) ?? ''));
  const earlierAttempt = storedAttempt?.hash === hash ? storedAttempt : null;
  const earlierFiles = earlierAttempt?.earlierFiles ?? (await readFiles()).map(({ id }) => id);
  const findAdded = async () =>
    (await readFiles()).find(({ id, size }) => size === bytes && !earlierFiles.includes(id));

  if (!earlierAttempt || !(await findAdded())) {
    keepText(draftName, JSON.stringify({ hash, earlierFiles }));
    try {
      await sendOrFind(() => api.addProjectText(projectId, title, content), findAdded);
    } catch (failure) {
      if (!isUnanswered(failure)) keepText(draftName, null);
      throw failure;
    }
  }
  keepText(draftName, null);
}
