import type { ToolRow } from '@/conversations/transcript/toolRows';
import type { IconName } from '@/ui/icons/Ionicons';
import { kindIcon, stepKind, type ToolStepKind } from '../rows/stepKind';
import { getToolDisplayStatus } from '../rows/toolRows';
import { describeTool, detailText } from './stepDescription';
import type { StepWording } from './stepWording';

export type StepSummary = { label: string; icon: IconName | undefined };

/** One line for a set of steps: what a single one did, or how many there were of each kind. */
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

  const byKind = new Map<ToolStepKind, ToolRow[]>();
  for (const step of steps) {
    const ofKind = byKind.get(stepKind(step)) ?? [];
    ofKind.push(step);
    byKind.set(stepKind(step), ofKind);
  }
  const isChinese = wording.language.startsWith('zh');
  const phrases = [...byKind].map(([kind, ofKind], index) => {
    const phrase = phraseOf(kind, ofKind, wording);
    return isChinese || !index ? phrase : phrase.charAt(0).toLowerCase() + phrase.slice(1);
  });
  return {
    label: phrases.join(isChinese ? '，' : ', '),
    icon: byKind.size === 1 ? kindIcon(stepKind(first)) : undefined,
  };
}

function phraseOf(kind: ToolStepKind, steps: readonly ToolRow[], wording: StepWording): string {
  const { t } = wording;
  const count = steps.length;
  const saysMore = count === 1 && (kind === 'file' || kind === 'skill');
  if (kind !== 'other' && !saysMore) return t(`chat.steps_${kind}`, { count });

  const [label = '', ...others] = new Set(steps.map((step) => describeTool(step, wording).label));
  if (others.length) return t('chat.steps_other', { count });
  return count === 1 ? label : t('chat.steps_repeat', { label, count });
}
