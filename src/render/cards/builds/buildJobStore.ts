import { createStore } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import type { BuildBody } from '@/render/markup/cardTags';
import {
  type BuildJob,
  type BuildPhaseChange,
  endOf,
  jobFromMessage,
  phaseChange,
  withdrawal,
  withResultFromMessage,
} from './buildJob';
import { pollBuild } from './buildPoller';

type Mention = { chatId: string; messageId: string; body: BuildBody };

const jobs = createStore<ReadonlyMap<string, BuildJob>>(new Map());
const pollers = new Map<string, () => void>();
const refused = new Set<string>();

/**
 * Messages with a build card that is mounted, or was mounted in a chat that is still open. `cards` counts the
 * mounted cards.
 */
const mentions = new Map<string, Mention & { cards: number }>();
const chatListeners = new Map<string, Set<() => void>>();

const mentionKey = ({ chatId, body }: Mention) => `${chatId} ${body.jobId}`;

export const useKnownBuild = (jobId: string) => jobs.use((all) => all.get(jobId) ?? null);

function keep(jobId: string, job: BuildJob) {
  if (jobs.get().get(jobId) !== job) jobs.set(new Map(jobs.get()).set(jobId, job));
}

const needsPolling = ({ body: { jobId } }: Mention) =>
  jobs.get().get(jobId)?.phase === 'running' && !refused.has(jobId) && appState.current() !== 'background';

function updatePollers() {
  const polled = new Map([...mentions.values()].filter(needsPolling).map(({ body }) => [body.jobId, body]));
  for (const [jobId, stop] of pollers) {
    if (polled.has(jobId)) continue;
    pollers.delete(jobId);
    stop();
  }
  for (const [jobId, body] of polled) {
    if (pollers.has(jobId)) continue;
    const stop = pollBuild({
      body,
      job: () => jobs.get().get(jobId) ?? jobFromMessage(body),
      take: (job) => keep(jobId, job),
      onRefused() {
        refused.add(jobId);
        updatePollers();
      },
    });
    pollers.set(jobId, stop);
  }
}

jobs.subscribe(updatePollers);
appState.subscribe(updatePollers);

const notifyChat = (chatId: string) => {
  for (const tell of chatListeners.get(chatId) ?? []) tell();
};

function noteJob(body: BuildBody, before: BuildBody | undefined) {
  const { jobId } = body;
  const known = jobs.get().get(jobId);
  if (!known) return keep(jobId, jobFromMessage(body));
  const isNews = endOf(body.status) && JSON.stringify(body) !== JSON.stringify(before);
  if (isNews) keep(jobId, withResultFromMessage(known, body));
}

export function registerBuildCard(shown: Mention): () => void {
  const key = mentionKey(shown);
  const before = mentions.get(key);
  mentions.set(key, { ...shown, cards: (before?.cards ?? 0) + 1 });
  noteJob(shown.body, before?.body);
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

const sameChange = (one: BuildPhaseChange, other: BuildPhaseChange) =>
  JSON.stringify(one) === JSON.stringify(other);

/**
 * Reports the builds in an open chat, even while their cards are scrolled away. Before a job is reported
 * again, its last report is withdrawn.
 */
export function reportBuilds(chatId: string, report: (change: BuildPhaseChange) => void): () => void {
  const reported = new Map<string, BuildPhaseChange>();
  const tell = () => {
    for (const { chatId: place, messageId, body } of [...mentions.values()]) {
      const job = jobs.get().get(body.jobId);
      if (place !== chatId || !job) continue;
      const change = phaseChange(body, messageId, job);
      const before = reported.get(body.jobId);
      if (before && sameChange(before, change)) continue;
      reported.set(body.jobId, change);
      if (before) report(withdrawal(before));
      report(change);
    }
  };
  const listeners = chatListeners.get(chatId) ?? new Set();
  chatListeners.set(chatId, listeners.add(tell));
  const leave = jobs.subscribe(tell);
  tell();

  return () => {
    leave();
    listeners.delete(tell);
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
  refused.clear();
  jobs.set(new Map());
}
