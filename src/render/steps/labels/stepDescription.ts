import type { ToolRow } from '@/conversations/reply/toolRows';
import { cutText } from '@/lib/cutText';
import { stepKind } from '../rows/stepKind';
import {
  fieldsOf,
  filledText,
  firstString,
  inputFields,
  isLeftOut,
  outputFields,
  toolName,
} from '../rows/toolInput';
import { LOCAL_TOOLS } from '../rows/toolPresentation';
import { actionRule, agentRule, creationRule, fileDeliveryRule, skillRule } from './accountSteps';
import { describeBotTool } from './botToolLabels';
import { localComputerRule, localToolRule, workspaceRule } from './fileSteps';
import { PLAIN_KEYS, type Step, type StepDescription, type StepRule } from './stepRule';
import type { StepWording } from './stepWording';
import { connectorRule, searchRule, webRule } from './webSteps';

export type { StepDescription };

/** These rules need only the tool's name, so they also work when the server has left out the input. */
const RULES_BY_NAME: readonly StepRule[] = [workspaceRule, localToolRule, agentRule, creationRule];
const RULES_BY_INPUT: readonly StepRule[] = [
  localComputerRule,
  searchRule,
  webRule,
  connectorRule,
  fileDeliveryRule,
  skillRule,
  actionRule,
];

const firstMatch = (rules: readonly StepRule[], step: Step): StepDescription | null => {
  for (const rule of rules) {
    const found = rule(step);
    if (found) return found;
  }
  return null;
};

/** The name of the linked computer on which a step works; "" for all other steps. */
export function toolComputer(row: ToolRow): string {
  const name = toolName(row);
  if (name !== 'computer_use' && !LOCAL_TOOLS.includes(name)) return '';
  const output = outputFields(row);
  const computer = filledText(output.computer) || filledText(fieldsOf(output._display_output).computer);
  return computer || (row.status === 'running' ? filledText(inputFields(row).computer) : '');
}

const MAX_DETAIL_LENGTH = 300;

function describe(row: ToolRow, wording: StepWording): StepDescription {
  const [name, input, output] = [toolName(row), inputFields(row), outputFields(row)];
  const step = { row, name, input, output, wording };
  if (isLeftOut(row, 'input')) {
    const label = wording.t(`chat.steps_${stepKind(row)}`, { count: 1 });
    return firstMatch(RULES_BY_NAME, step) ?? { label, detail: '' };
  }
  const botLabel = describeBotTool(name, input, output, wording);
  if (botLabel) return { label: botLabel, detail: '', botTool: true };

  const { label, detail, ...others } = firstMatch([...RULES_BY_NAME, ...RULES_BY_INPUT], step) ?? {
    label: wording.t('chat.toolDidOther'),
    detail: firstString(input, PLAIN_KEYS),
  };
  const computer = toolComputer(row);
  return {
    ...others,
    label: computer ? wording.t('chat.toolOnComputer', { label, computer }) : label,
    detail: cutText(detail, MAX_DETAIL_LENGTH),
  };
}

type Described = { wording: StepWording; description: StepDescription };
const knownDescriptions = new WeakMap<ToolRow, Described>();

export function describeTool(row: ToolRow, wording: StepWording): StepDescription {
  const known = knownDescriptions.get(row);
  const isKnown =
    known?.wording.language === wording.language &&
    known.wording.forGuest === wording.forGuest &&
    known.wording.bots === wording.bots &&
    known.wording.skills === wording.skills;
  if (known && isKnown) return known.description;
  const description = describe(row, wording);
  knownDescriptions.set(row, { wording, description });
  return description;
}

/** Joins a detail to its label: ": notes.md", or “harbour” in quotes after a search. */
export function detailText(row: ToolRow, detail: string, { language }: StepWording): string {
  if (!detail) return '';
  const name = toolName(row);
  const isFullWidth = /^(zh|ja)/.test(language);
  if (name === 'platform_search' || name === 'web_search' || name.startsWith('search_')) {
    return isFullWidth ? `「${detail}」` : ` “${detail}”`;
  }
  return isFullWidth ? `：${detail}` : `: ${detail}`;
}
