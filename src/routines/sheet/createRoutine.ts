import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Routine, RoutineDraft } from '@/api/endpoints/work/routines';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import type { UiLanguage } from '@/i18n/languages';
import { isUnanswered } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, nameText, type Read, record, text } from '@/lib/readers';
import { routinesQuery } from '../routineQueries';

/** A routine that was sent, and those that were there before it. */
const readSent = record({ title: text, prompt: text, known: list(text) });
type Sent = Read<typeof readSent>;

const nameOf = (key: string) => `routine-sent:${key}`;

/** Also on the device: the app may end before the answer comes. */
const keepSent = (key: string, sent: Sent | null) => keepText(nameOf(key), sent && JSON.stringify(sent));

/** The draft is given up: what is written next under this key is another routine. */
export const forgetSent = (key: string) => keepSent(key, null);

async function findSaved({ title, prompt, known }: Sent, language: UiLanguage) {
  const routines = await api.listSchedules(language);
  const isSame = (one: Routine) => one.title === nameText(title) && one.prompt === text(prompt);
  return routines.find((one) => isSame(one) && !known.includes(one.id));
}

/** Without them, an equal routine of before would be taken for the one that is sent now. */
async function knownIds(client: QueryClient, language: UiLanguage) {
  const listed = client.getQueryData(routinesQuery(language).queryKey);
  return (listed ?? (await api.listSchedules(language))).map(({ id }) => id);
}

/** Creates a routine once, however often an answer is lost. `key` names its draft. */
export async function createRoutine(
  client: QueryClient,
  key: string,
  body: RoutineDraft,
  language: UiLanguage,
): Promise<void> {
  const before = readSent(parseJson(keptText(nameOf(key)) ?? ''));
  const saved = before && (await findSaved(before, language));
  if (saved) {
    // Something may have been changed since it was sent.
    const { suggestion_key: _key, project_id: _project, bot_id: _bot, ...changes } = body;
    await api.patchSchedule(saved.id, changes, language);
    return forgetSent(key);
  }
  const known = before?.known ?? (await knownIds(client, language));
  const sent = { title: body.title ?? '', prompt: body.prompt ?? '', known };
  keepSent(key, sent);
  try {
    await api.createSchedule(body, language);
  } catch (failure) {
    const hasArrived = isUnanswered(failure) && (await findSaved(sent, language).catch(() => null));
    if (!hasArrived) {
      if (!isUnanswered(failure)) forgetSent(key);
      throw failure;
    }
  }
  forgetSent(key);
}
