import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { AccountPreferences } from '@/api/endpoints/account/preferences';
import type { ApprovalRule, ApprovalRuleDraft } from '@/api/endpoints/work/routines';
import { session } from '@/api/session/session';
import { unlessGone } from '@/cache/deleteEach';

export type { ApprovalRule, ApprovalRuleDraft };

export const CLOUD_MODES = ['full', 'ask'] as const;
export type CloudMode = (typeof CLOUD_MODES)[number];

const modeOf = (preferences?: AccountPreferences) =>
  CLOUD_MODES.find((mode) => mode === preferences?.cloud_action_mode);

async function readPreferences(options: { ownerId: string; signal: AbortSignal }) {
  const preferences = await api.getPreferences(options);
  if (!modeOf(preferences)) throw new Error('Cloud access unavailable');
  return preferences;
}

type Change<Data, Answer> = {
  key: QueryKey;
  ask: () => Promise<Answer>;
  patch: (data: Data, answer: Answer) => Data;
};

/** "dropped": another change is on its way, or nobody is there any more to hear of this one. */
type Outcome = 'done' | 'failed' | 'dropped';

/** Which actions of the assistant wait for the user: one change at a time. */
export function useApprovalRules(ownerId: string) {
  const client = useQueryClient();
  const rulesKey = ['approval-rules', ownerId] as const;
  const modeKey = ['cloud-action-mode', ownerId] as const;
  const rules = useQuery({
    queryKey: rulesKey,
    queryFn: ({ signal }) => api.approvalRules({ ownerId, signal }),
  });
  const preferences = useQuery({
    queryKey: modeKey,
    queryFn: ({ signal }) => readPreferences({ ownerId, signal }),
  });
  const [busy, setBusy] = useState(false);
  const isChanging = useRef(false);
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  const isOwners = () => session.getUserId() === ownerId;

  async function change<Data, Answer>({ key, ask, patch }: Change<Data, Answer>): Promise<Outcome> {
    if (isChanging.current || !isShown.current || !isOwners()) return 'dropped';
    isChanging.current = true;
    setBusy(true);
    try {
      const answer = await ask();
      if (!isOwners()) return 'dropped';
      // A read that is under way would bring back what was there before.
      await client.cancelQueries({ queryKey: key, exact: true });
      client.setQueryData<Data>(key, (data) => data && patch(data, answer));
      void client.invalidateQueries({ queryKey: key, exact: true });
      return isShown.current ? 'done' : 'dropped';
    } catch {
      return isShown.current && isOwners() ? 'failed' : 'dropped';
    } finally {
      isChanging.current = false;
      setBusy(false);
    }
  }

  const mode = modeOf(preferences.data);
  return {
    rules,
    preferences,
    mode,
    busy,
    setMode: async (next: CloudMode): Promise<Outcome> => {
      if (!mode || preferences.isError || next === mode) return 'dropped';
      return change<AccountPreferences, unknown>({
        key: modeKey,
        ask: () => api.updatePreferences({ cloud_action_mode: next }, { ownerId }),
        patch: (data) => ({ ...data, cloud_action_mode: next }),
      });
    },
    create: (draft: ApprovalRuleDraft) =>
      change<readonly ApprovalRule[], ApprovalRule>({
        key: rulesKey,
        ask: () => api.createApprovalRule(draft, { ownerId }),
        patch: (all, rule) => [...all.filter(({ id }) => id !== rule.id), rule],
      }),
    remove: (rule: ApprovalRule) =>
      change<readonly ApprovalRule[], unknown>({
        key: rulesKey,
        ask: () => api.deleteApprovalRule(rule.id, { ownerId }).catch(unlessGone),
        patch: (all) => all.filter(({ id }) => id !== rule.id),
      }),
  };
}
