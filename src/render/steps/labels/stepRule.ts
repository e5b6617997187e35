import type { ToolRow } from '@/conversations/reply/toolRows';
import type { Fields } from '@/lib/isRecord';
import type { MatchedBrand } from '../brands/platformBrands';
import { firstString } from '../rows/toolInput';
import type { StepWording } from './stepWording';

export type StepDescription = {
  label: string;
  /** For example the file, query or command; "" for none. */
  detail: string;
  brand?: MatchedBrand | null;
  /** For tools of bots, such as `delegate_to_bot`: the label is the same for running and finished steps. */
  botTool?: boolean;
  /** True for steps in the cloud browser, which the user can watch. */
  browser?: boolean;
};

export type Step = { row: ToolRow; name: string; input: Fields; output: Fields; wording: StepWording };
/** Describes the steps of some tools, and gives null for all others. */
export type StepRule = (step: Step) => StepDescription | null;

/** Fields of a tool's input that may tell what the step is about. The first one that is filled counts. */
const GENERAL_KEYS = [
  'keyword',
  'query',
  'q',
  'keywords',
  'text',
  'url',
  'endpoint',
  'title',
  'name',
  'action',
];
/** The same for unknown tools, whose "endpoint" and "action" may be internal names. */
export const PLAIN_KEYS = ['keyword', 'query', 'q', 'keywords', 'text', 'url', 'title', 'name'];
export const UUID_LIKE = /^[\da-f-]{36}$/i;

export const generalDetail = (input: Fields) => firstString(input, GENERAL_KEYS);
export const lastPart = (path: string) => path.split('/').at(-1) ?? '';

/** Shortens a path to the name of its file, and a command by the `cd FOLDER &&` before it. Other texts stay. */
export function pathDetail(text: string): string {
  const command = text.replace(/^cd\s+\S+\s*&&\s*/, '');
  return /^\/\S*$/.test(command) ? lastPart(command) || command : command;
}

export const lastLine = (text: string | null | undefined): string =>
  text?.trimEnd().split('\n').at(-1)?.trim() ?? '';
