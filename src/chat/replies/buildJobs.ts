import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { applyAppContext, applyFileContext } from '@/chat/state/conversationContext';
import { isLive } from '@/chat/state/run';
import { refreshIfMissing } from '@/files/chat-files/useConversationFiles';
import type { BuildPhaseChange } from '@/render/cards/builds/buildJob';
import { reportBuilds } from '@/render/cards/builds/buildJobStore';
import { costInUnit, costUnit, type TurnCost, turnCost } from '@/usage/credits/turnCost';

const SUMMED_FIELDS = ['credits', 'tokens', 'billable_tokens', 'cached_tokens', 'output_tokens'] as const;

/** Adds what an app or a file has cost to the cost of the reply that started its build. */
export function withBuildCost(
  reply: TurnCost | undefined,
  { jobId, resourceType, turnCost: reportedCost }: BuildPhaseChange,
): TurnCost | undefined {
  const build = turnCost(reportedCost);
  const [jobsField, creditsField] =
    resourceType === 'file'
      ? (['file_coder_jobs', 'file_coder_credits'] as const)
      : (['app_coder_jobs', 'app_coder_credits'] as const);
  if (!build || reply?.[jobsField]?.includes(jobId)) return reply;

  // If either is in thousandths of a credit, the sum is, too, so that amounts stay whole numbers.
  const costs = reply ? [reply, build] : [build];
  const unit = costs.some((cost) => costUnit(cost) === 1000) ? 1000 : 1;
  const sum = reply ? costInUnit(reply, unit) : {};
  const added = costInUnit(build, unit);
  const sums = [...SUMMED_FIELDS, creditsField].map((name) => [name, (sum[name] ?? 0) + (added[name] ?? 0)]);
  return { ...sum, ...Object.fromEntries(sums), unit, [jobsField]: [...(sum[jobsField] ?? []), jobId] };
}

function updateRunningBuilds(chat: OpenChat, change: BuildPhaseChange) {
  const { jobId, kind, mode, phase, resourceType = 'app' } = change;
  const running = new Map(chat.runningBuilds.get());
  const conversationId = chat.conversationId.get();
  if (phase === 'running' && mode !== 'link') {
    running.set(jobId, { jobId, kind, mode, resourceType, conversationId });
  } else if (!running.delete(jobId)) return;
  chat.runningBuilds.set(running);
}

function updateChatContext(chat: OpenChat, change: BuildPhaseChange) {
  const { jobId, mode, phase, resourceType, appId, fileId, fileExt, token, title = '' } = change;
  const { conversationId = null } = change;
  if (phase === 'unmounted' || mode === 'link') return;
  if (conversationId && conversationId !== chat.conversationId.get()) return;
  if (resourceType === 'file') {
    if (phase === 'done') refreshIfMissing(chat.conversationId.get(), fileId, change.version);
    if (!chat.fileContext.get()) return;
    applyFileContext(chat, { id: fileId || `pending:${jobId}`, title, ext: fileExt ?? undefined });
  } else if (appId && appId === chat.appContext.get()?.id) {
    const status = phase === 'running' ? 'building' : phase === 'done' ? 'live' : undefined;
    applyAppContext(chat, { id: appId, title, token: token ?? undefined, status });
  }
}

function onBuildPhaseChange(chat: OpenChat, change: BuildPhaseChange) {
  updateRunningBuilds(chat, change);
  updateChatContext(chat, change);
  const { phase, messageId, jobId } = change;
  if (phase === 'running' || phase === 'unmounted' || !messageId) return;
  const ended = chat.endedBuilds.get();
  const others = (ended.get(messageId) ?? []).filter((one) => one.jobId !== jobId);
  chat.endedBuilds.set(new Map(ended).set(messageId, [...others, change]));
}

export function followBuilds(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const running = new Set<string>();
  return reportBuilds(chat.conversationId.get(), (change) => {
    onBuildPhaseChange(chat, change);
    const { jobId, phase } = change;
    if (phase === 'running') running.add(jobId);
    // The stored message still says that the build is running, which a restart without a network would show.
    else if (phase !== 'unmounted' && running.delete(jobId) && !isLive(chat)) void rereadHistory(chat);
  });
}
