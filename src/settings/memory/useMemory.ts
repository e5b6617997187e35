/*
 * Loads one memory, either the account's or a project's, and offers the changes a page can make to
 * it. The changes go through `change`, which runs the request, patches the cache from the answer
 * and only then reports success; after an error it reloads the memory and shows a text chosen by
 * the HTTP status. Loading passes `projectId`, but deleting, editing and revising entries pass
 * `scopeProjectId`, because a project may be showing the account's memory. Another account can
 * sign in while a request is under way, so the owner is compared before and after each request.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { ignoreGone, sendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { showAnswer } from '@/cache/showAnswer';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';
import type { EntryDraft } from './EntryEditor';
import { instructionsKey, memoryKey, showMemoryChange } from './memoryCache';
import { emptied, entryFailure, patchEntry, withLinesFromOthers } from './memoryChanges';
import { entryOf, type MemoryState } from './memoryRecords';

/** The server may finish a revision after the request has timed out, so the memory is reloaded after this time. */
const LATE_REVISION_MS = 30_000;

type MemoryChange =
  'enabled' | 'sensitive' | 'account-memory' | 'reset' | 'instructions' | 'delete' | 'save' | 'revise';

/**
 * The order is `request`, `patch`, `onSaved`. If one of them throws, `onFailure` runs first and
 * then the text from `failureText` is shown.
 */
type Change<Answer> = {
  request: () => Promise<Answer>;
  /** Changes the cached memory after the server has confirmed the change. */
  patch?: (memory: MemoryState, answer: Answer) => MemoryState;
  /**
   * Skipped if the user has left the page, so nothing the cache depends on belongs here.
   */
  onSaved?: (answer: Answer) => void;
  failureText: (status: number | null) => TextKey;
  onFailure?: (status: number | null) => void;
};

export function useMemory(ownerId: string, projectId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const query = useQuery({
    queryKey: memoryKey(ownerId, projectId),
    // An empty `projectId` is sent as null, which asks for the account's memory. The signal lets
    // React Query abort the request.
    queryFn: ({ signal }) => api.getMemory(projectId || null, { ownerId, signal }),
  });
  const { running, run } = useOneAtATime<MemoryChange>();
  const isPageCurrent = useIsPageCurrent(ownerId);

  const options = { ownerId };
  /** Id of the project whose own memory is changed; null if the account's memory is changed. */
  const scopeProjectId = projectId && query.data?.scope === 'project' ? projectId : null;
  const isOwnerSignedIn = () => session.getUserId() === ownerId;
  const reloadMemory = () => void client.invalidateQueries({ queryKey: ['memory', ownerId] });

  // Resolves to true only if the request and the cache patch went through. A request that returns
  // normally without saving also counts as done, which is why the callers that may be refused keep
  // their own `isSaved`.
  async function change<Answer>(
    name: MemoryChange,
    { request, patch, onSaved, failureText, onFailure }: Change<Answer>,
  ): Promise<boolean> {
    if (!isOwnerSignedIn()) return false;
    const isDone = await run(async () => {
      try {
        const answer = await request();
        // The answer belongs to an account that is no longer signed in, so neither the cache nor
        // the page is touched.
        if (!isOwnerSignedIn()) return false;
        // The patch is applied even if the page is no longer current, since other pages read the
        // same cache.
        if (patch) await showMemoryChange(client, ownerId, projectId, (memory) => patch(memory, answer));
        if (isPageCurrent()) onSaved?.(answer);
        return true;
      } catch (failure) {
        if (!isOwnerSignedIn()) return false;
        const { status } = readFailure(failure);
        // Reloads the memory, because the change may have been saved despite the error, or the entry deleted.
        reloadMemory();
        // Called before the page is checked, so it also runs after the user has left.
        onFailure?.(status);
        if (isPageCurrent()) toast.show(t(failureText(status)), 'error');
        return false;
      }
    }, name);
    // Anything but true from `run` becomes false, so callers get a plain boolean.
    return isDone === true;
  }
  const saveFailureText = (): TextKey => 'common.saveFailed';

  return {
    query,
    scopeProjectId,
    running,

    setEnabled: (enabled: boolean) =>
      change('enabled', {
        request: () => api.setMemoryEnabled(enabled, options),
        // If the answer doesn't contain the value, the requested one is taken as saved.
        patch: (memory, answer) => ({ ...memory, enabled: answer?.enabled ?? enabled }),
        failureText: saveFailureText,
      }),

    setSensitive: (sensitive: boolean) =>
      change('sensitive', {
        request: () => api.setMemorySensitive(sensitive, options),
        patch: (memory, answer) => ({ ...memory, sensitive: answer?.sensitive ?? sensitive }),
        onSaved() {
          // The patch only sets the flag. After switching off, the entries themselves are loaded
          // again.
          if (sensitive) return;
          toast.info(t('memory.sensitiveRemoved'));
          reloadMemory();
        },
        failureText: saveFailureText,
      }),

    async setUseAccountMemory(use: boolean) {
      await change('account-memory', {
        request: () => api.updateProject(projectId, { memory_scope: use ? 'default' : 'project' }),
        patch: (memory) => ({ ...memory, use_account_memory: use }),
        failureText: saveFailureText,
      });
      // Runs after success and failure alike, because the cached project holds the setting too and
      // may be outdated in both cases.
      void client.invalidateQueries({ queryKey: ['project', projectId] });
    },

    reset: ({ pause }: { pause: boolean }) =>
      change('reset', {
        async request() {
          // Two requests, pausing first. If clearing then fails, `change` reloads the memory, so
          // the page shows a pause that did take effect.
          if (pause) await api.setMemoryEnabled(false, options);
          await api.clearMemory(scopeProjectId, options);
        },
        // Spreading `false` adds nothing, so `enabled` keeps its value unless `pause` is set.
        patch: (memory) => ({ ...emptied(memory), ...(pause && { enabled: false }) }),
        onSaved: () => toast.success(t('memory.resetDone')),
        failureText: () => 'common.deleteFailed',
      }),

    /**
     * Resolves to false if the text wasn't saved, for instance because `mayReplace` refused to overwrite the
     * server's current text.
     */
    async saveInstructions(text: string, mayReplace: (saved: string) => boolean) {
      let isSaved = false;
      const isDone = await change('instructions', {
        async request() {
          const newest = await api.getGlobalInstructions(options);
          // The server's current text goes into the cache before `mayReplace` is asked, so it is
          // there to be shown even if the user refuses.
          await showAnswer(client, instructionsKey(ownerId), newest);
          // Returning here isn't an error: `change` still resolves to true, and only `isSaved`
          // tells that nothing was written.
          if (!mayReplace(newest.instructions ?? '')) return;
          const saved = await api.setGlobalInstructions(text, options);
          await showAnswer(client, instructionsKey(ownerId), saved ?? { instructions: text });
          isSaved = true;
        },
        onSaved: () => isSaved && toast.success(t('memory.instructionsSaved')),
        failureText: saveFailureText,
      });
      return isDone && isSaved;
    },

    deleteEntry: (id: string) =>
      change('delete', {
        // An error that `ignoreGone` absorbs counts as a deletion, and the entry is then removed
        // from the cache as well.
        request: () => api.forgetMemoryFact(id, scopeProjectId, options).catch(ignoreGone),
        patch: (memory) => patchEntry(memory, id),
        failureText: entryFailure('common.deleteFailed'),
      }),

    /**
     * Resolves to false if the entry wasn't saved, for instance because lines from another device would be
     * lost and `mayDropLines` refused.
     */
    async saveEntry(
      id: string,
      written: EntryDraft,
      original: EntryDraft | null,
      mayDropLines: () => boolean,
    ): Promise<boolean> {
      let isSaved = false;
      const isDone = await change('save', {
        async request() {
          // The entry is read again just before saving, because the cached one may lack lines
          // added elsewhere since editing began.
          const newest = entryOf(await api.getMemory(projectId || null, options), id);
          const { entry: next, dropsLines } =
            newest && original
              ? withLinesFromOthers(written, original, newest)
              : { entry: written, dropsLines: false };
          // On refusal nothing is sent. The newest entry is returned as the answer, so the patch
          // still brings the cache up to date while `isSaved` stays false.
          if (dropsLines && !mayDropLines()) return newest;
          const saved = await api.editMemoryTopic(id, next, scopeProjectId, options);
          isSaved = true;
          return saved;
        },
        patch: (memory, saved) => patchEntry(memory, id, saved),
        onSaved: () => isSaved && toast.success(t('memory.saved')),
        failureText: entryFailure('common.saveFailed'),
      });
      return isDone && isSaved;
    },

    reviseEntry: (id: string, request: string, onGone: () => void) =>
      change('revise', {
        async request() {
          const read = async () => entryOf(await api.getMemory(projectId || null, options), id);
          // Read before sending: if the answer is lost, comparing with this copy is the way to
          // tell whether the revision was carried out.
          const before = await read();
          return sendOrFind(
            () => api.reviseMemoryTopic(id, request, scopeProjectId, options),
            async () => {
              const topic = await read();
              // An entry that existed before and is missing now counts as changed too, since its
              // text is compared with undefined. If it was missing both times, nothing has
              // changed.
              const changed = topic?.text !== before?.text || topic?.title !== before?.title;
              return changed && { changed, topic };
            },
          );
        },
        // A revision may end in the entry being deleted. `topic` is then empty and `patchEntry`
        // removes the entry.
        patch: (memory, { changed, topic }) => (changed ? patchEntry(memory, id, topic) : memory),
        onSaved({ changed, topic }) {
          if (!changed) return toast.info(t('memory.reviseNone'));
          if (!topic) onGone();
          toast.success(t('memory.revised'));
        },
        failureText: entryFailure('common.saveFailed', 'memory.reviseFailed'),
        onFailure(status) {
          // The reload in `change` may come too early to see a late revision, so a second one
          // follows after the delay.
          if (status === 0) setTimeout(reloadMemory, LATE_REVISION_MS);
        },
      }),
  };
}

export type OpenMemory = ReturnType<typeof useMemory>;
