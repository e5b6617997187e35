import { QueryObserver } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import {
  draftedConversations,
  draftsWritten,
  forgetComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { projectOfDraft } from '@/composer/drafts/projectTexts';
import { readFailure } from '@/lib/failure';
import { createQueue } from '@/lib/queue';
import { oneWindowAtATime } from '@/platform/storage/openWindows';
import { giveToNewChat } from './goneChat';

/** They stand in the new chat, but only in memory: the next start finds them where they were. */
const unwritten = new Set<string>();
const inTurn = createQueue();

const isGone = (projectId: string) =>
  api.getProject(projectId).then(
    () => false,
    (failure: unknown) => readFailure(failure).status === 404,
  );

async function moveTexts(userId: string, projectId: string) {
  // The title of a text stands before it.
  const names = draftedConversations(userId)
    .filter((name) => projectOfDraft(name) === projectId && !unwritten.has(name))
    .sort((a, b) => b.length - a.length);
  const texts = names.flatMap((name) => readComposerDraft(userId, name) ?? []);
  if (!texts.length) return;
  giveToNewChat(
    userId,
    texts.reduce<MessageParts>((all, next) => joinParts(all, next), emptyDraft()),
  );
  const areWritten = await draftsWritten();
  for (const name of names) {
    if (areWritten) forgetComposerDraft(userId, name);
    else unwritten.add(name);
  }
}

/** Archived projects are in no list either: only the server can say whether one is gone. */
async function askForMissing(listed: ReadonlySet<string>) {
  const userId = session.getUserId();
  if (!userId) return;
  await restoreComposerDrafts();
  const written = new Set(draftedConversations(userId).map(projectOfDraft));
  for (const id of written) {
    if (id && !listed.has(id) && (await isGone(id)) && session.getUserId() === userId)
      await oneWindowAtATime(`project:${id}`, () => moveTexts(userId, id));
  }
}

/** What was typed into a project that is gone, and not saved there, stands in the next new chat. */
export function followProjectTexts(): () => void {
  const list = new QueryObserver<Awaited<ReturnType<typeof api.listProjects>>>(queryClient, {
    queryKey: ['projects'],
    enabled: false,
  });
  return list.subscribe(({ data }) => {
    if (!data) return;
    const listed = new Set(data.projects?.map(({ id }) => id));
    void inTurn(() => askForMissing(listed)).catch(() => {});
  });
}
