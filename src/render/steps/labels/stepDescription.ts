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
import { actionTool, agents, creationTools, files, skills } from './accountSteps';
import { describeBotTool } from './botToolLabels';
import { localComputer, localTool, workspace } from './fileSteps';
import { PLAIN_KEYS, type Rule, type Step, type StepDescription } from './stepRule';
import type { StepWording } from './stepWording';
import { connector, search, web } from './webSteps';

export type { StepDescription };

/** These rules need only the tool's name, so they also work when the server has left out the input. */
const RULES_BY_NAME: readonly Rule[] = [workspace, localTool, agents, creationTools];
const RULES_BY_INPUT: readonly Rule[] = [localComputer, search, web, connector, files, skills, actionTool];

const firstMatch = (rules: readonly Rule[], step: Step): StepDescription | null => {
  for (const rule of rules) {
    const found = rule(step);
    if (found) return found;
  }
  return null;
};

export function toolComputer(row: ToolRow): string {
  const name = toolName(row);
  if (name !== 'computer_use' && !LOCAL_TOOLS.includes(name)) return '';
  const output = outputFields(row);
  const named = filledText(output.computer) || filledText(fieldsOf(output._display_output).computer);
  return named || (row.status === 'running' ? filledText(inputFields(row).computer) : '');
}

const LONGEST_DETAIL = 300;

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
    detail: cutText(detail, LONGEST_DETAIL),
  };
}

type Described = { wording: StepWording; description: StepDescription };
const described = new WeakMap<ToolRow, Described>();

export function describeTool(row: ToolRow, wording: StepWording): StepDescription {
  const known = described.get(row);
  const isKnown =
    known?.wording.language === wording.language &&
    known.wording.forGuest === wording.forGuest &&
    known.wording.bots === wording.bots &&
    known.wording.skills === wording.skills;
  if (known && isKnown) return known.description;
  const description = describe(row, wording);
  described.set(row, { wording, description });
  return description;
}

export function detailText(row: ToolRow, detail: string, { language }: StepWording): string {
  if (!detail) return '';
  const name = toolName(row);
  const isFullWidth = /^(zh|ja)/.test(language);
  if (name === 'platform_search' || name === 'web_search' || name.startsWith('search_')) {
    return isFullWidth ? `「${detail}」` : ` “${detail}”`;
  }
  return isFullWidth ? `：${detail}` : `: ${detail}`;
}
