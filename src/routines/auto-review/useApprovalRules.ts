/*
 * Loads one account's approval rules and cloud mode, and changes them on the server. Each change
 * goes through `makeChange`, which sends it, writes the answer into the cached query and then
 * marks that query as outdated. All changes share one `useOneAtATime`, so creating a rule and
 * setting the mode can't overlap. Owner checks before and after the request keep an answer from
 * reaching another account's page.
 */
import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { AccountPreferences } from '@/api/endpoints/account/preferences';
import type { ApprovalRule, ApprovalRuleDraft } from '@/api/endpoints/work/routines';
import { ignoreGone, sendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { showAnswer } from '@/cache/showAnswer';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';

export type { ApprovalRule, ApprovalRuleDraft };

export const CLOUD_MODES = ['full', 'ask'] as const;
export type CloudMode = (typeof CLOUD_MODES)[number];

/**
 * Undefined while nothing is loaded, and also for a mode that `CLOUD_MODES` doesn't list.
 */
const modeOf = (preferences?: AccountPreferences) =>
  CLOUD_MODES.find((mode) => mode === preferences?.cloud_action_mode);

/**
 * The server's rule may lack `target` or `bot_id`, while the draft has null there. Both sides
 * count as equal, so a found rule matches even if its fields were left out.
 */
const matchesDraft = (rule: ApprovalRule, draft: ApprovalRuleDraft) =>
  rule.effect === draft.effect &&
  rule.category === draft.category &&
  (rule.target ?? null) === draft.target &&
  (rule.bot_id ?? null) === draft.bot_id;

async function readPreferences(options: { ownerId: string; signal: AbortSignal }) {
  const preferences = await api.getPreferences(options);
  // Turns an unknown mode into a query error, so loaded preferences have a mode that the page can
  // show.
  if (!modeOf(preferences)) throw new Error('Cloud access unavailable');
  return preferences;
}

/** `applyTo` changes the cached data once the server has answered. */
type Change<Data, Answer> = {
  /**
   * Must be the key of the query whose data `applyTo` receives; the same key is reloaded
   * afterwards.
   */
  key: QueryKey;
  send: () => Promise<Answer>;
  applyTo: (data: Data, answer: Answer) => Data;
};

/** "dropped": nothing to tell the user, because another change is still running or the page was left. */
type Outcome = 'done' | 'failed' | 'dropped';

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
  const { busy, run } = useOneAtATime();
  const isPageCurrent = useIsPageCurrent(ownerId);

  async function makeChange<Data, Answer>({ key, send, applyTo }: Change<Data, Answer>): Promise<Outcome> {
    if (!isPageCurrent()) return 'dropped';
    const outcome = await run(async () => {
      try {
        const answer = await send();
        // The user may have changed accounts during the request. The cache is then left alone,
        // though `finally` still invalidates the key.
        if (session.getUserId() !== ownerId) return 'dropped';
        // Without cached data there is nothing to apply the answer to, so it stays undefined until
        // the reload.
        await showAnswer<Data>(client, key, (data) => data && applyTo(data, answer));
        return 'done';
      } catch {
        return 'failed';
      } finally {
        // Reloads after a failure, too: the server may have saved the change although its answer was lost.
        void client.invalidateQueries({ queryKey: key, exact: true });
      }
    });
    // An empty outcome from `run` counts as dropped, as does a failure that arrives after the page
    // was left.
    return outcome && isPageCurrent() ? outcome : 'dropped';
  }

  const mode = modeOf(preferences.data);
  return {
    rules,
    preferences,
    mode,
    busy,
    setMode: async (next: CloudMode): Promise<Outcome> => {
      // Without a known current mode, or after a loading error, there is no reliable value to
      // change from.
      if (!mode || preferences.isError || next === mode) return 'dropped';
      return makeChange<AccountPreferences, unknown>({
        key: modeKey,
        send: () => api.updatePreferences({ cloud_action_mode: next }, { ownerId }),
        applyTo: (data) => ({ ...data, cloud_action_mode: next }),
      });
    },
    create: (draft: ApprovalRuleDraft) =>
      makeChange<readonly ApprovalRule[], ApprovalRule>({
        key: rulesKey,
        // If the answer to the creation is lost, the list is searched for a rule equal to the
        // draft, which then serves as the answer.
        send: () =>
          sendOrFind(
            () => api.createApprovalRule(draft, { ownerId }),
            async () => (await api.approvalRules({ ownerId })).find((rule) => matchesDraft(rule, draft)),
          ),
        // Removes a rule with the same id first, because the cached list may already contain the
        // one that was found. Rules a and b with answer a become b, a.
        applyTo: (all, rule) => [...all.filter(({ id }) => id !== rule.id), rule],
      }),
    remove: (rule: ApprovalRule) =>
      makeChange<readonly ApprovalRule[], unknown>({
        key: rulesKey,
        // `ignoreGone` handles the rejection for a rule that no longer exists, so that deleting it
        // twice can still end as done.
        send: () => api.deleteApprovalRule(rule.id, { ownerId }).catch(ignoreGone),
        applyTo: (all) => all.filter(({ id }) => id !== rule.id),
      }),
  };
}
