/*
 * Reads the loosely typed state of agent, workflow and expert steps into values that can be shown.
 * workflowPhases groups a workflow's agents by phase and calls agentMeta for the line of counts
 * beside each; expertReport picks the text an expert ended with. Fields are checked before use, so
 * a missing or mistyped one leads to a default or is left out.
 */
import type { ToolRow } from '@/conversations/reply/toolRows';
import { formatElapsed } from '@/i18n/formatElapsed';
import { fixedNumber } from '@/i18n/numbers';
import { isRecord } from '@/lib/isRecord';
import type { StepWording } from '@/render/steps/labels/stepWording';
import {
  filledText,
  firstString,
  parseMaybeJson,
  positiveNumber,
  toolName,
} from '@/render/steps/rows/toolInput';
import { asText } from './toolResult';

export type WorkflowState = Readonly<Record<string, unknown>>;
export type WorkflowAgent = {
  state: 'running' | 'failed' | 'finished';
  label: string;
  meta: string;
  result: string;
};
type WorkflowPhase = { phase: number; title: string; agents: readonly WorkflowAgent[] };

const AGENT_TOOLS: readonly string[] = ['agent', 'workflow', 'expert_task'];
export const isAgentStep = (row: ToolRow) => AGENT_TOOLS.includes(toolName(row));

/**
 * Below 1000 the number is written out. 1500 becomes 1.5k, and from ten units on the decimal goes:
 * 12,345 becomes 12k and 15,000,000 becomes 15M.
 */
function shortCount(count: number): string {
  const [size, unit] = count >= 1_000_000 ? [1_000_000, 'M'] : [1000, 'k'];
  if (count < 1000) return String(Math.round(count));
  return `${fixedNumber(count / size, count >= 10 * size ? 0 : 1)}${unit}`;
}

export function agentMeta(state: WorkflowState, { t, language }: StepWording): string {
  // Values that are no positive number come out falsy, and the filter below removes their parts
  // along with the separators.
  const [uses, tokens, duration] = [state.tool_uses, state.tokens, state.duration_ms].map(positiveNumber);
  return [
    uses && t('chat.agentToolUses', { count: uses }),
    tokens && t('chat.agentTokens', { tokens: shortCount(tokens) }),
    duration && duration >= 1000 && formatElapsed(duration / 1000, language),
  ]
    .filter(Boolean)
    .join(' · ');
}

export function workflowPhases(state: WorkflowState, wording: StepWording): readonly WorkflowPhase[] {
  const agents = Array.isArray(state.agents) ? state.agents.filter(isRecord) : [];
  const titles = Array.isArray(state.phases) ? state.phases.filter(isRecord) : [];
  // A Map keeps the order of insertion, so phases appear as their first agents do, not by number.
  const phases = new Map<number, WorkflowAgent[]>();
  for (const agent of agents) {
    // Agents without a numeric phase are gathered under 0.
    const phase = typeof agent.phase === 'number' ? agent.phase : 0;
    const phaseAgents = phases.get(phase) ?? [];
    // Any state other than running or failed, even a missing one, counts as finished.
    phaseAgents.push({
      state: agent.state === 'running' || agent.state === 'failed' ? agent.state : 'finished',
      label: filledText(agent.label) || wording.t('chat.workflowAgent'),
      meta: agentMeta(agent, wording),
      result: filledText(agent.result),
    });
    phases.set(phase, phaseAgents);
  }
  // Only phases with at least one agent appear. One that has no entry in state.phases gets an
  // empty title.
  return [...phases].map(([phase, ofPhase]) => ({
    phase,
    title: filledText(titles.find(({ index }) => index === phase)?.title),
    agents: ofPhase,
  }));
}

/**
 * Output that isn't a JSON record is the report itself; from a record, the summary comes before
 * the error.
 */
export function expertReport(output: unknown): string {
  const parsed = parseMaybeJson(output);
  return isRecord(parsed) ? firstString(parsed, ['summary', 'error']) : asText(output);
}
