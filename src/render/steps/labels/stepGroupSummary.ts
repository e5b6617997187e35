import type { ToolRow } from '@/conversations/reply/toolRows';
import type { IconName } from '@/ui/icons/Ionicons';
import { kindIcon, stepKind, type ToolStepKind } from '../rows/stepKind';
import { isLeftOut } from '../rows/toolInput';
import { getToolDisplayStatus } from '../rows/toolRows';
import { describeTool, detailText } from './stepDescription';
import type { StepWording } from './stepWording';

export type StepSummary = { label: string; icon: IconName | undefined };

function stepsByKind(steps: readonly ToolRow[]): ReadonlyMap<ToolStepKind, readonly ToolRow[]> {
  const byKind = new Map<ToolStepKind, ToolRow[]>();
  for (const step of steps) {
    const ofKind = byKind.get(stepKind(step)) ?? [];
    ofKind.push(step);
    byKind.set(stepKind(step), ofKind);
  }
  return byKind;
}

/** Whether the summary gives only the number of these steps instead of a label. */
const isCounted = (kind: ToolStepKind, count: number) =>
  kind !== 'other' && (count > 1 || (kind !== 'file' && kind !== 'skill'));

/** Whether the server has left out details that the summary of these steps would show. */
export function lacksDetails(steps: readonly ToolRow[]): boolean {
  const incomplete = steps.filter((step) => isLeftOut(step, 'input'));
  if (!incomplete.length) return false;
  const byKind = stepsByKind(steps);
  // The details also tell whether a "file" step has delivered a file. If not, the step isn't shown.
  return (
    steps.length === 1 ||
    incomplete.some((step) => {
      const kind = stepKind(step);
      return kind === 'file' || !isCounted(kind, byKind.get(kind)?.length ?? 0);
    })
  );
}

/** "Read 3 files, searched the web" */
export function stepGroupSummary(steps: readonly ToolRow[], wording: StepWording): StepSummary {
  const [first] = steps;
  if (!first) return { label: '', icon: undefined };
  if (steps.length === 1) {
    const { label, detail } = describeTool(first, wording);
    const hasFailed = getToolDisplayStatus(first) === 'failed';
    return {
      label: label + detailText(first, detail, wording),
      icon: hasFailed ? 'alert-circle-outline' : kindIcon(stepKind(first)),
    };
  }

  const byKind = stepsByKind(steps);
  const { language } = wording;
  const isChinese = language.startsWith('zh');
  const phrases = [...byKind].map(([kind, ofKind], index) => {
    const phrase = phraseOf(kind, ofKind, wording);
    return isChinese || !index ? phrase : phrase.charAt(0).toLowerCase() + phrase.slice(1);
  });
  return {
    label: phrases.join(isChinese ? '，' : language === 'ja' ? '、' : ', '),
    icon: byKind.size === 1 ? kindIcon(stepKind(first)) : undefined,
  };
}

function phraseOf(kind: ToolStepKind, steps: readonly ToolRow[], wording: StepWording): string {
  const { t } = wording;
  const count = steps.length;
  if (isCounted(kind, count)) return t(`chat.steps_${kind}`, { count });

  const [label = '', ...others] = new Set(steps.map((step) => describeTool(step, wording).label));
  if (others.length) return t('chat.steps_other', { count });
  return count === 1 ? label : t('chat.steps_repeat', { label, count });
}
