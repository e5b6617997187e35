import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Routine, RoutineDraft } from '@/api/endpoints/work/routines';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import type { UiLanguage } from '@/i18n/languages';
import { isUnanswered } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, nameText, type Read, record, text } from '@/lib/readers';
import { routinesQuery } from '../routineQueries';

/** The routine sent last. `known` are the ids of the routines that existed before. */
const readSentRoutine = record({ title: text, prompt: text, known: list(text) });
type SentRoutine = Read<typeof readSentRoutine>;

const draftName = (key: string) => `routine-sent:${key}`;

/** Stored on the device, because the app may end before the server answers. */
const storeSentRoutine = (key: string, sent: SentRoutine | null) =>
  keepText(draftName(key), sent && JSON.stringify(sent));

/** Call when the draft is discarded: the next routine under this key is a new one. */
export const forgetSentRoutine = (key: string) => storeSentRoutine(key, null);

async function findSaved({ title, prompt, known }: SentRoutine, language: UiLanguage) {
  const routines = await api.listSchedules(language);
  const isSame = (one: Routine) => one.title === nameText(title) && one.prompt === text(prompt);
  return routines.find((one) => isSame(one) && !known.includes(one.id));
}

/** Ids of the existing routines: an older one with the same text could be mistaken for the one just sent. */
async function existingIds(client: QueryClient, language: UiLanguage) {
  const listed = client.getQueryData(routinesQuery(language).queryKey);
  return (listed ?? (await api.listSchedules(language))).map(({ id }) => id);
}

/**
 * Creates a routine only once, even if the server's answer is lost and the user retries. `key` identifies the
 * draft.
 */
export async function createRoutine(
  client: QueryClient,
  key: string,
  body: RoutineDraft,
  language: UiLanguage,
): Promise<void> {
  const lastSent = readSentRoutine(parseJson(keptText(draftName(key)) ?? ''));
  const saved = lastSent && (await findSaved(lastSent, language));
  if (saved) {
    const { suggestion_key: _key, project_id: _project, bot_id: _bot, ...changes } = body;
    await api.patchSchedule(saved.id, changes, language);
    return forgetSentRoutine(key);
  }
  const known = lastSent?.known ?? (await existingIds(client, language));
  const sent = { title: body.title ?? '', prompt: body.prompt ?? '', known };
  storeSentRoutine(key, sent);
  try {
    await api.createSchedule(body, language);
  } catch (failure) {
    const wasCreated = isUnanswered(failure) && (await findSaved(sent, language).catch(() => null));
    if (!wasCreated) {
      if (!isUnanswered(failure)) forgetSentRoutine(key);
      throw failure;
    }
  }
  forgetSentRoutine(key);
}
