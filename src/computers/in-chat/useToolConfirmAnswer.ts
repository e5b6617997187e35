import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import {
  dismissLocalToolConfirm,
  type LocalToolConfirm,
  useLocalToolConfirm,
} from '@/conversations/approvals/localToolConfirms';
import { appState } from '@/platform/system/appState';
import type { Decision } from './toolConfirmChoices';

const hasExpired = ({ expiresAt }: LocalToolConfirm) => Date.now() >= expiresAt;

/** The first question that waits in a conversation, and the way to answer it: once, however often one taps. */
export function useToolConfirmAnswer(conversationId: string) {
  const confirm = useLocalToolConfirm(conversationId);
  const client = useQueryClient();
  const answeringRef = useRef<string | null>(null);
  const [answering, setAnswering] = useState<string | null>(null);
  const [failed, setFailed] = useState<string | null>(null);

  useEffect(() => {
    if (!confirm) return;
    // Timers stand still while the app is away.
    const look = () => void (hasExpired(confirm) && dismissLocalToolConfirm(confirm.id));
    look();
    return appState.subscribe((phase) => phase === 'active' && look());
  }, [confirm]);

  async function answer(decision: Decision) {
    if (!confirm || answeringRef.current === confirm.id) return;
    const { id, kind } = confirm;
    if (hasExpired(confirm)) return dismissLocalToolConfirm(id);
    answeringRef.current = id;
    setAnswering(id);
    setFailed(null);
    try {
      await api.answerLocalConfirm(id, decision);
      if (kind === 'action') {
        void client.invalidateQueries({ queryKey: ['approval-rules'] });
        void client.invalidateQueries({ queryKey: ['bots'] });
      }
      dismissLocalToolConfirm(id);
    } catch (error) {
      // The server doesn't wait for the answer any more.
      if (isNotFound(error)) dismissLocalToolConfirm(id);
      else setFailed(id);
    } finally {
      if (answeringRef.current === id) {
        answeringRef.current = null;
        setAnswering(null);
      }
    }
  }
  return {
    confirm: confirm && !hasExpired(confirm) ? confirm : undefined,
    isBusy: confirm !== undefined && answering === confirm.id,
    hasFailed: confirm !== undefined && failed === confirm.id,
    answer: (decision: Decision) => void answer(decision),
  };
}
