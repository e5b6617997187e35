import type { ToolRow } from '@/conversations/reply/toolRows';
import type { Fields } from '@/lib/isRecord';
import type { MatchedBrand } from '../brands/platformBrands';
import { firstString } from '../rows/toolInput';
import type { StepWording } from './stepWording';

/** What a step did, for one line. */
export type StepDescription = {
  label: string;
  /** The file, the query, the command; "" when there is nothing to add. */
  detail: string;
  brand?: MatchedBrand | null;
  /** Its label also holds while it runs. */
  botTool?: boolean;
  /** Only of browser steps: the browser runs in the cloud and can be watched. */
  browser?: boolean;
};

export type Step = { row: ToolRow; name: string; input: Fields; output: Fields; wording: StepWording };
/** Words the steps of some tools; null for all others. */
export type Rule = (step: Step) => StepDescription | null;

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
export const PLAIN_KEYS = ['keyword', 'query', 'q', 'keywords', 'text', 'url', 'title', 'name'];
export const UUID_LIKE = /^[\da-f-]{36}$/i;

export const general = (input: Fields) => firstString(input, GENERAL_KEYS);
export const lastPart = (path: string) => path.split('/').at(-1) ?? '';

/** A whole path says too much for one line; a command in a folder is told without its way there. */
export function pathDetail(text: string): string {
  const there = text.replace(/^cd\s+\S+\s*&&\s*/, '');
  return /^\/\S*$/.test(there) ? lastPart(there) || there : there;
}

/** The newest word of a step that tells how far it is. */
export const lastLine = (text: string | null | undefined): string =>
  text?.trimEnd().split('\n').at(-1)?.trim() ?? '';
