import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import {
  dismissLocalToolConfirm,
  type LocalToolConfirm,
  useLocalToolConfirm,
} from '@/conversations/turns/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { useAfterPause } from '@/ui/controls/useAfterPause';
import { useTimeToRead } from '@/ui/controls/useTimeToRead';
import { useToast } from '@/ui/toast/ToastProvider';
import type { Decision } from './toolConfirmChoices';

const hasExpired = ({ expiresAt }: LocalToolConfirm) => Date.now() >= expiresAt;

/** The first question that waits in a conversation, and the way to answer it: once, however often one taps. */
export function useToolConfirmAnswer(conversationId: string, isInSight = true) {
  const next = useLocalToolConfirm(conversationId);
  const confirm = useAfterPause(next, next?.id);
  const client = useQueryClient();
  const { t } = useTranslation();
  const toast = useToast();
  const hadTime = useTimeToRead(isInSight ? confirm : null);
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
    if (!confirm || answeringRef.current === confirm.id || !hadTime()) return;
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
      if (!isNotFound(error)) return setFailed(id);
      // Nobody waits for the answer any more: another window may have allowed what is denied here.
      dismissLocalToolConfirm(id);
      toast.show(t('browserInput.expired'), 'info');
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
