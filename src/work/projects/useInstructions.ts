/*
 * Holds the state and the actions for editing a project's instructions. Saving first fetches the
 * project and compares its instructions with those the edit was based on; if they conflict, the
 * user is asked, and otherwise the text is sent. Replacing after that question sends the text
 * without a further comparison.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { editProject } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { showAnswer } from '@/cache/showAnswer';
import { instructionsDraft } from '@/composer/drafts/projectDrafts';
import { useTextReplacement } from '@/composer/drafts/useTextReplacement';
import { notSavedMessage } from '@/i18n/errorWording';
import { useAttempt } from '@/ui/controls/useAttempt';

export const MAX_INSTRUCTIONS_LENGTH = 60_000;

/** Edits a project's instructions. The text is kept as a draft until it is saved. */
export function useInstructions({ id, instructions }: Project, onSaved: () => void) {
  const client = useQueryClient();
  const replacement = useTextReplacement({
    draftPrefix: instructionsDraft(id),
    saved: instructions ?? '',
    maxLength: MAX_INSTRUCTIONS_LENGTH,
  });
  const { draft, text, forget, noteSent, hasConflict } = replacement;
  const [isConfirmingReplace, setConfirmingReplace] = useState(false);
  const { busy, error, setError, attempt } = useAttempt(notSavedMessage);

  const saveDraft = async () => {
    const fields = { instructions: text };
    // Noted before the request starts, while `forget` waits for its success, so a failed save
    // leaves the draft in place and doesn't call `onSaved`.
    noteSent();
    await optimistic(client, editProject(id, fields), () => api.updateProject(id, fields));
    forget();
    onSaved();
  };
  return {
    replacement,
    busy,
    error,
    clearError: () => setError(null),
    /** Another device has saved other instructions meanwhile; the user decides whether to replace them. */
    isConfirmingReplace,
    cancelReplace: () => setConfirmingReplace(false),
    async save() {
      // Without a draft there is nothing to send, so this counts as saved and makes no request.
      if (draft === null) return onSaved();
      await attempt(async () => {
        // The cached project may be older than what another device has saved, so the comparison
        // needs a fresh answer.
        const latest = await api.getProject(id);
        await showAnswer(client, ['project', id], latest);
        if (hasConflict(latest.instructions ?? '')) setConfirmingReplace(true);
        else await saveDraft();
      });
    },
    // Runs through `attempt` as well, so a failure here is reported in the same way as in `save`.
    replace: () => attempt(saveDraft),
  };
}
