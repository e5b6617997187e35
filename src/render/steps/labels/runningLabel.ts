import type { ToolRow } from '@/conversations/reply/toolRows';
import { connectorName } from '@/i18n/catalogNames';
import { inputFields, positiveNumber, toolName } from '../rows/toolInput';
import { resolveToolPresentation, resolveWebSearchLabelKey } from '../rows/toolPresentation';
import { searchedPlatform } from './platformSteps';
import { describeTool, detailText, type StepDescription } from './stepDescription';
import { lastLine } from './stepRule';
import { type StepWording, textForReader } from './stepWording';

const withProgress = (label: string, row: ToolRow) => {
  const line = lastLine(row.progress);
  return line ? `${label} · ${line}` : label;
};

/** "Reading file": a running step without its detail. */
export function runningLabel(row: ToolRow, wording: StepWording, description: StepDescription): string {
  const { t, language } = wording;
  const name = toolName(row);
  if (description.botTool) return description.label;
  if (name === 'generate_video') return withProgress(t('chat.generatingVideo'), row);
  if (name === 'generate_3d') return withProgress(t('chat.generating3d'), row);

  const presentation = resolveToolPresentation(name);
  if (presentation.kind === 'tool' && !presentation.fallback)
    return textForReader(wording, presentation.labelKey);
  if (name === 'web_search' || name === 'search_web') return t(resolveWebSearchLabelKey(inputFields(row)));

  if (name === 'platform_search' || name.startsWith('search_')) {
    const platform = searchedPlatform(name, inputFields(row));
    if (platform === 'news') return t('chat.searchingNews');
    if (platform === 'web' || platform === 'open web') return t('chat.searchingWeb');
  }
  if (name === 'generate_image') return t('chat.generatingImage');
  if (description.brand) {
    return t('chat.toolPlatform', { platform: connectorName(description.brand, language) });
  }
  return t(name === 'platform_search' ? 'chat.toolPlatformGeneric' : 'chat.toolGeneric');
}

/** "Reading file: notes.md" */
export function liveStepLabel(row: ToolRow, wording: StepWording): string {
  const description = describeTool(row, wording);
  return runningLabel(row, wording, description) + detailText(row, description.detail, wording);
}

/** "2/5 agents done"; "" if their number is unknown. */
export function agentsDone({ state }: ToolRow, { t }: StepWording): string {
  const total = positiveNumber(state?.agents_total);
  return total ? t('chat.workflowAgentsDone', { done: positiveNumber(state?.agents_done), total }) : '';
}

/** For a step that is still running while the reply's text goes on. */
export function backgroundStepLabel(row: ToolRow, wording: StepWording): string {
  const progress = toolName(row) === 'workflow' && agentsDone(row, wording);
  return progress
    ? `${runningLabel(row, wording, describeTool(row, wording))} · ${progress}`
    : liveStepLabel(row, wording);
}
