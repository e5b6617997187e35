import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import {
  dismissLocalToolConfirm,
  type LocalToolConfirm,
  useLocalToolConfirm,
} from '@/conversations/approvals/pendingApprovals';
import { appState } from '@/platform/system/appState';
import type { Decision } from './approvalChoices';

/** A tap within this time was meant for what was there before: the keyboard, or another question's buttons. */
const NOTICED_AFTER_MS = 800;

const hasExpired = ({ expiresAt }: LocalToolConfirm) => Date.now() >= expiresAt;

/** False for a moment after a question has appeared or replaced another one. */
function useIsNoticed(questionId: string | undefined): boolean {
  const [noticedId, setNoticedId] = useState<string>();
  useEffect(() => {
    if (!questionId) return;
    const timer = setTimeout(() => setNoticedId(questionId), NOTICED_AFTER_MS);
    return () => {
      clearTimeout(timer);
      setNoticedId(undefined);
    };
  }, [questionId]);
  return questionId !== undefined && noticedId === questionId;
}

export function useApprovalAnswer(conversationId: string, isShown = true) {
  const approval = useLocalToolConfirm(conversationId);
  const isNoticed = useIsNoticed(isShown ? approval?.id : undefined);
  const client = useQueryClient();
  // The ref blocks a second tap at once, before the state has rendered.
  const answeringRef = useRef<string | null>(null);
  const [answeringId, setAnsweringId] = useState<string | null>(null);
  const [failedId, setFailedId] = useState<string | null>(null);

  useEffect(() => {
    if (!approval) return;
    // Timers pause while the app is in the background, so expiry is checked when the user returns.
    const dismissIfExpired = () => void (hasExpired(approval) && dismissLocalToolConfirm(approval.id));
    dismissIfExpired();
    return appState.subscribe((phase) => phase === 'active' && dismissIfExpired());
  }, [approval]);

  async function answer(decision: Decision) {
    if (!approval || !isNoticed || answeringRef.current === approval.id) return;
    const { id, kind } = approval;
    if (hasExpired(approval)) return dismissLocalToolConfirm(id);
    answeringRef.current = id;
    setAnsweringId(id);
    setFailedId(null);
    try {
      await api.answerLocalConfirm(id, decision);
      if (kind === 'action') {
        void client.invalidateQueries({ queryKey: ['approval-rules'] });
        void client.invalidateQueries({ queryKey: ['bots'] });
      }
      dismissLocalToolConfirm(id);
    } catch (error) {
      // Not found: the server no longer waits for this answer.
      if (isNotFound(error)) dismissLocalToolConfirm(id);
      else setFailedId(id);
    } finally {
      if (answeringRef.current === id) {
        answeringRef.current = null;
        setAnsweringId(null);
      }
    }
  }
  return {
    approval: approval && !hasExpired(approval) ? approval : undefined,
    canAnswer: isNoticed && answeringId !== approval?.id,
    hasFailed: approval !== undefined && failedId === approval.id,
    answer: (decision: Decision) => void answer(decision),
  };
}
