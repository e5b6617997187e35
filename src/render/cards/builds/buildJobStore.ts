import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { createStore } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import type { BuildBody } from '@/render/markup/cardTags';
import {
  type BuildJob,
  type BuildPhaseChange,
  endPhaseOf,
  jobFromMessage,
  phaseChange,
  withdrawal,
  withResultFromMessage,
} from './buildJob';
import { pollBuild } from './buildPoller';

/** A message that shows the card of a build. */
type Mention = { chatId: string; messageId: string; body: BuildBody };

const jobs = createStore<ReadonlyMap<string, BuildJob>>(new Map());
/** Functions that stop polling a job. */
const pollers = new Map<string, () => void>();
/** Jobs that this user may not read. */
const refusedJobs = new Set<string>();

/**
 * Includes messages whose card was scrolled away, as long as their chat is open. `cards` counts the mounted
 * cards.
 */
const mentions = new Map<string, Mention & { cards: number }>();
const chatListeners = new Map<string, Set<() => void>>();

const mentionKey = ({ chatId, body }: Mention) => `${chatId} ${body.jobId}`;

export const useKnownBuild = (jobId: string) => jobs.use((all) => all.get(jobId) ?? null);

function storeJob(jobId: string, job: BuildJob) {
  if (jobs.get().get(jobId) !== job) jobs.set(new Map(jobs.get()).set(jobId, job));
}

const needsPolling = ({ body: { jobId } }: Mention) =>
  jobs.get().get(jobId)?.phase === 'running' &&
  !refusedJobs.has(jobId) &&
  appState.current() !== 'background';

function updatePollers() {
  const jobsToPoll = new Map(
    [...mentions.values()].filter(needsPolling).map(({ body }) => [body.jobId, body]),
  );
  for (const [jobId, stop] of pollers) {
    if (jobsToPoll.has(jobId)) continue;
    pollers.delete(jobId);
    stop();
  }
  for (const [jobId, body] of jobsToPoll) {
    if (pollers.has(jobId)) continue;
    const stop = pollBuild({
      body,
      getJob: () => jobs.get().get(jobId) ?? jobFromMessage(body),
      onChange: (job) => storeJob(jobId, job),
      onRefused() {
        refusedJobs.add(jobId);
        updatePollers();
      },
    });
    pollers.set(jobId, stop);
  }
}

jobs.subscribe(updatePollers);
appState.subscribe(updatePollers);
// After failures, a poller waits for up to a minute: a new one asks at once.
subscribeNetworkReconnect(() => {
  for (const stop of pollers.values()) stop();
  pollers.clear();
  updatePollers();
});

const notifyChat = (chatId: string) => {
  for (const notify of chatListeners.get(chatId) ?? []) notify();
};

function updateJobFromMessage(body: BuildBody, earlierBody: BuildBody | undefined) {
  const { jobId } = body;
  const known = jobs.get().get(jobId);
  if (!known) return storeJob(jobId, jobFromMessage(body));
  const hasNewResult = endPhaseOf(body.status) && JSON.stringify(body) !== JSON.stringify(earlierBody);
  if (hasNewResult) storeJob(jobId, withResultFromMessage(known, body));
}

/** Called when a build card mounts. The returned function is called when it unmounts. */
export function registerBuildCard(shown: Mention): () => void {
  const key = mentionKey(shown);
  const earlierMention = mentions.get(key);
  mentions.set(key, { ...shown, cards: (earlierMention?.cards ?? 0) + 1 });
  updateJobFromMessage(shown.body, earlierMention?.body);
  updatePollers();
  notifyChat(shown.chatId);

  return () => {
    const mention = mentions.get(key);
    if (!mention) return;
    mention.cards -= 1;
    if (mention.cards > 0 || chatListeners.has(shown.chatId)) return;
    mentions.delete(key);
    updatePollers();
  };
}

const isSameChange = (one: BuildPhaseChange, other: BuildPhaseChange) =>
  JSON.stringify(one) === JSON.stringify(other);

/**
 * Reports the builds in an open chat, even while their cards are scrolled away. Before a job is reported
 * again, its last report is withdrawn.
 */
export function reportBuilds(chatId: string, report: (change: BuildPhaseChange) => void): () => void {
  const reported = new Map<string, BuildPhaseChange>();
  const reportChanges = () => {
    for (const { chatId: mentionedIn, messageId, body } of [...mentions.values()]) {
      const job = jobs.get().get(body.jobId);
      if (mentionedIn !== chatId || !job) continue;
      const change = phaseChange(body, messageId, job);
      const lastReport = reported.get(body.jobId);
      if (lastReport && isSameChange(lastReport, change)) continue;
      reported.set(body.jobId, change);
      if (lastReport) report(withdrawal(lastReport));
      report(change);
    }
  };
  const listeners = chatListeners.get(chatId) ?? new Set();
  chatListeners.set(chatId, listeners.add(reportChanges));
  const unsubscribe = jobs.subscribe(reportChanges);
  reportChanges();

  return () => {
    unsubscribe();
    listeners.delete(reportChanges);
    for (const change of reported.values()) report(withdrawal(change));
    if (listeners.size) return;
    chatListeners.delete(chatId);
    for (const [key, mention] of mentions) {
      if (mention.chatId === chatId && mention.cards <= 0) mentions.delete(key);
    }
    updatePollers();
  };
}

export function forgetBuilds() {
  mentions.clear();
  refusedJobs.clear();
  jobs.set(new Map());
}
