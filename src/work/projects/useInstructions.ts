import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { editProject } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { showAnswer } from '@/cache/showAnswer';
import { instructionsDraft } from '@/composer/drafts/projectDrafts';
import { useReplacement } from '@/composer/drafts/useReplacement';
import { notSavedMessage } from '@/i18n/errorWording';
import { useAttempt } from '@/ui/controls/useAttempt';

export const LONGEST_INSTRUCTIONS = 60_000;

export function useInstructions({ id, instructions }: Project, onSaved: () => void) {
  const client = useQueryClient();
  const written = useReplacement({
    place: instructionsDraft(id),
    saved: instructions ?? '',
    longest: LONGEST_INSTRUCTIONS,
  });
  const { draft, text, forget, noteSent, hasConflict: isOvertaken } = written;
  const [asks, setAsks] = useState(false);
  const { busy, error, setError, attempt } = useAttempt(notSavedMessage);

  const put = async () => {
    const fields = { instructions: text };
    noteSent();
    await optimistic(client, editProject(id, fields), () => api.updateProject(id, fields));
    forget();
    onSaved();
  };
  return {
    written,
    busy,
    error,
    forgetError: () => setError(null),
    /** Another device has saved other instructions meanwhile; the user decides whether to replace them. */
    asks,
    closeQuestion: () => setAsks(false),
    async save() {
      if (draft === null) return onSaved();
      await attempt(async () => {
        const newest = await api.getProject(id);
        await showAnswer(client, ['project', id], newest);
        if (isOvertaken(newest.instructions ?? '')) setAsks(true);
        else await put();
      });
    },
    replace: () => attempt(put),
  };
}
