import type { ToolRow } from '@/conversations/reply/toolRows';
import { formatElapsed } from '@/i18n/formatElapsed';
import { runningLabel } from '@/render/steps/labels/runningLabel';
import { describeTool, detailText } from '@/render/steps/labels/stepDescription';
import { stepGroupSummary } from '@/render/steps/labels/stepGroupSummary';
import { type StepWording, textForReader } from '@/render/steps/labels/stepWording';
import { kindIcon, stepKind } from '@/render/steps/rows/stepKind';
import { inputFields, toolName } from '@/render/steps/rows/toolInput';
import { nestToolRows } from '@/render/steps/rows/toolRowGroups';
import { getToolDisplayStatus } from '@/render/steps/rows/toolRows';
import type { IconName } from '@/ui/icons/Ionicons';

type Rows = readonly ToolRow[];

type ActivitySummary = {
  label: string;
  /** How many steps are waiting, as text; "" if none are. */
  ending: string;
  icon: IconName | undefined;
  /** All steps are still running: the label describes the current one. */
  live: boolean;
  running: boolean;
};

const isRunning = ({ status }: ToolRow) => status === 'running';

export function activitySummary(rows: Rows, wording: StepWording): ActivitySummary | null {
  if (!rows.length) return null;
  const { t } = wording;
  const { top } = nestToolRows(rows);
  const settled = top.filter((row) => !isRunning(row));
  const current = top.findLast(isRunning);

  const statuses = rows.map(getToolDisplayStatus);
  const waiting = statuses.filter((status) => status === 'waiting').length;
  const pending = statuses.filter((status) => status === 'pending' || status === 'queued').length;
  const iconFor = (iconOfSteps: IconName | undefined) => (waiting || pending ? 'time-outline' : iconOfSteps);
  const running = current !== undefined;

  if (current && !settled.length) {
    const description = describeTool(current, wording);
    return {
      running,
      label: runningLabel(current, wording, description) + detailText(current, description.detail, wording),
      icon: iconFor(kindIcon(stepKind(current))),
      ending: '',
      live: true,
    };
  }
  const summary = stepGroupSummary(settled, wording);
  return {
    running,
    label: summary.label,
    ending:
      (waiting ? ` · ${textForReader(wording, 'botCapabilities.status.waiting')} ${waiting}` : '') +
      (pending ? ` · ${t('botCapabilities.status.pending')} ${pending}` : ''),
    icon: iconFor(summary.icon),
    live: false,
  };
}

export const thoughtFor = (seconds: number | null | undefined, { t, language }: StepWording): string =>
  seconds && seconds >= 1 ? t('chat.thoughtFor', { duration: formatElapsed(seconds, language) }) : '';

const BOT_CHANGES: readonly unknown[] = [
  'create',
  'update',
  'delete',
  'create_group',
  'update_group',
  'add_to_room',
  'remove_from_room',
  'attach',
  'detach',
  'bind_project',
  'set_connectors',
];

export const botChanges = (rows: Rows): Rows =>
  rows.filter(
    (row) =>
      toolName(row) === 'my_bots' &&
      row.status === 'completed' &&
      BOT_CHANGES.includes(inputFields(row).action),
  );
