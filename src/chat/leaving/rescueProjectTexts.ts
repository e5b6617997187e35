import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import {
  draftNamesOf,
  draftsWritten,
  forgetComposerDraft,
  keepLooseDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { projectOfDraft } from '@/composer/drafts/projectDrafts';
import { threadsLoaded } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { readFailure } from '@/lib/failure';
import { ignoreFailure } from '@/lib/faults';
import { createQueue } from '@/lib/queue';
import { askInSheet } from '@/ui/sheets/askInSheet';

const oneAtATime = createQueue();

const COPY = {
  en: {
    title: 'The project was deleted',
    message: 'What you wrote there and had not saved is in the menu, marked “Not sent”',
  },
  'zh-CN': { title: '该项目已被删除', message: '你在其中写下但尚未保存的内容，在菜单中，标有「未发送」' },
  'zh-TW': { title: '該專案已被刪除', message: '你在其中寫下但尚未儲存的內容，在選單中，標有「未傳送」' },
};

const isGone = (projectId: string) =>
  api.getProject(projectId).then(
    () => false,
    (failure: unknown) => readFailure(failure).status === 404,
  );

async function moveTexts(userId: string, projectId: string) {
  // Sorted by length, "text-title:ID" comes before "text:ID": the title is put in front of its text.
  const names = draftNamesOf(userId)
    .filter((name) => projectOfDraft(name) === projectId)
    .sort((a, b) => b.length - a.length);
  const texts = names.flatMap((name) => readComposerDraft(userId, name) ?? []);
  if (!texts.length) return;
  const joined = texts.reduce<MessageParts>((all, next) => joinParts(all, next), emptyDraft());
  keepLooseDraft(userId, { ...emptyDraft(), ...joined, id: projectId });
  void askInSheet({ ...copyNow(COPY), confirm: t('common.ok') });
  if (await draftsWritten()) for (const name of names) forgetComposerDraft(userId, name);
}

async function rescueFromGoneProjects() {
  const userId = session.getUserId();
  if (!userId) return;
  await restoreComposerDrafts();
  for (const id of new Set(draftNamesOf(userId).map(projectOfDraft))) {
    if (id && (await isGone(id)) && session.getUserId() === userId) await moveTexts(userId, id);
  }
}

/**
 * Gives unsaved texts of deleted projects a row in the drawer. Runs once for each user, and whenever
 * projects are loaded.
 */
export function rescueProjectTexts(): () => void {
  let checkedUserId: string | null = null;
  const rescue = () => void oneAtATime(rescueFromGoneProjects).catch(ignoreFailure);
  return combineUnsubscribes(
    threadsLoaded.subscribe(() => {
      if (checkedUserId === session.getUserId()) return;
      checkedUserId = session.getUserId();
      rescue();
    }),
    queryClient.getQueryCache().subscribe((event) => {
      // Manual cache updates are changes made on this device, which say nothing about projects deleted
      // elsewhere.
      if (event.type !== 'updated' || event.action.type !== 'success' || event.action.manual) return;
      if (event.query.queryKey[0] === 'projects') rescue();
    }),
  );
}
