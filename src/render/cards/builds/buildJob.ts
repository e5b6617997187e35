import type { BuildJobStatus, BuildMessage } from '@/api/endpoints/work/buildJobs';
import type { BuildFile, BuildStep } from '@/api/records/generatedFiles';
import { sanitizeErrorText } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { type BuildBody, isBuildLink, isChangeByChat, isFileBuild } from '@/render/markup/cardTags';

export type { BuildStep } from '@/api/records/generatedFiles';

export type BuildPhase = 'running' | 'done' | 'failed' | 'cancelled';

export type BuildJob = {
  phase: BuildPhase;
  title: string;
  steps: readonly BuildStep[];
  appUrl: string;
  turnCost: BuildBody['turnCost'];
  revisionId: string;
  file: BuildFile | null;
  fileId: string;
  version: number;
  error?: unknown;
};

export const failureLine = ({ error }: BuildJob): string =>
  [t('fileCard.notCreated'), error ? sanitizeErrorText(error) : ''].filter(Boolean).join(' · ');

export const endPhaseOf = (status: string | null | undefined): Exclude<BuildPhase, 'running'> | null =>
  status === 'done' || status === 'failed' || status === 'cancelled' ? status : null;

const fileFields = (file: BuildFile | null | undefined, fileId?: string | null, title?: string | null) =>
  file ? { file, fileId: fileId ?? '', title: title?.trim() || file.name || '' } : {};

export function jobFromMessage(body: BuildBody): BuildJob {
  const { status, title, url, steps, turnCost, file, fileId, version, error } = body;
  return {
    phase: endPhaseOf(status) ?? 'running',
    title: title?.trim() ?? '',
    steps: steps ?? [],
    appUrl: url?.trim() ?? '',
    turnCost,
    revisionId: '',
    file: file ?? null,
    fileId: fileId ?? '',
    version: version ?? 0,
    error,
    ...(isFileBuild(body) && status === 'done' && fileFields(file, fileId, title)),
  };
}

/**
 * Merges the result that the message reports into the polled job. Fields missing from the message keep their
 * polled values.
 */
export function withResultFromMessage(job: BuildJob, body: BuildBody): BuildJob {
  const reported = jobFromMessage(body);
  if (reported.phase === 'running') return job;
  return {
    phase: reported.phase,
    title: reported.title || job.title,
    steps: body.steps ?? job.steps,
    appUrl: reported.appUrl || job.appUrl,
    turnCost: reported.turnCost ?? job.turnCost,
    revisionId: job.revisionId,
    file: reported.file ?? job.file,
    fileId: reported.file ? reported.fileId : job.fileId,
    version: reported.version || job.version,
    error: reported.error ?? job.error,
  };
}

export function withPolledStatus(job: BuildJob, body: BuildBody, answer: BuildJobStatus): BuildJob {
  const { app, file, file_id, title } = answer;
  const phase = endPhaseOf(answer.status);
  const steps = answer.steps?.length ? answer.steps : job.steps;
  if (!phase) return steps === job.steps ? job : { ...job, steps };
  const ended = {
    ...job,
    phase,
    steps,
    turnCost: answer.turn_cost ?? job.turnCost,
    error: answer.error ?? job.error,
  };
  if (phase !== 'done') return ended;
  return {
    ...ended,
    revisionId: answer.revision_id ?? '',
    ...(isFileBuild(body) && fileFields(file, file_id, title)),
    ...(!isFileBuild(body) &&
      !isChangeByChat(body) && { appUrl: app?.app_url || job.appUrl, title: app?.title || job.title }),
  };
}

/** For a job that the service no longer knows: the app's change history tells how the job ended. */
export function withAppHistory(job: BuildJob, jobId: string, history: readonly BuildMessage[]): BuildJob {
  const last = history.findLast((message) => message.role === 'assistant' && message.jobId === jobId);
  if (!last) return { ...job, phase: 'failed' };
  return {
    ...job,
    phase: last.status === 'cancelled' ? 'cancelled' : 'done',
    steps: last.steps ?? job.steps,
    revisionId: last.revisionId ?? '',
  };
}

export type BuildPhaseChange = {
  jobId: string;
  /** "chat": the build changes an existing app or file. */
  kind: 'chat' | 'generate';
  /** "link": the build belongs to another chat. */
  mode: 'link' | 'workspace';
  /** "unmounted" withdraws the previous report about the job. */
  phase: BuildPhase | 'unmounted';
  resourceType?: 'file' | 'app';
  appId?: string;
  fileId?: string;
  fileExt?: string | null;
  title?: string;
  token?: string | null;
  messageId?: string;
  turnCost?: BuildBody['turnCost'];
  conversationId?: string | null;
  version?: number;
};

export function phaseChange(body: BuildBody, messageId: string, job: BuildJob): BuildPhaseChange {
  const isFile = isFileBuild(body);
  return {
    jobId: body.jobId,
    kind: isChangeByChat(body) ? 'chat' : 'generate',
    mode: isBuildLink(body) ? 'link' : 'workspace',
    resourceType: isFile ? 'file' : 'app',
    phase: job.phase,
    appId: body.appId ?? '',
    fileId: job.fileId,
    fileExt: body.fileExt ?? job.file?.ext,
    title: job.title || (isFile ? t('fileCard.kind_file') : ''),
    token: body.token,
    messageId,
    turnCost: job.turnCost,
    conversationId: body.conversationId,
    version: isFile && job.version > 0 ? job.version : undefined,
  };
}

export const withdrawal = ({ jobId, kind, mode }: BuildPhaseChange): BuildPhaseChange => ({
  jobId,
  kind,
  mode,
  phase: 'unmounted',
});
