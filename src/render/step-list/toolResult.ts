/*
 * Turns whatever a step returned into something short enough to read on a phone. toolResult parses
 * the output, drops internal fields, and then tries a list of titled lines, a command's plain
 * output and finally indented JSON, in that order. Text passes through boundedText and lines
 * through linesOf, and both report with isCut that something was left out. formattedText is the
 * simpler way: it formats and cuts a value but keeps all its fields.
 */
import { cutText } from '@/lib/cutText';
import { isRecord } from '@/lib/isRecord';
import { joinWithDots } from '@/lib/joinWithDots';
import { hostToShow } from '@/render/links/hostToShow';
import { firstString, parseMaybeJson } from '@/render/steps/rows/toolInput';

export type ResultLine = { title: string; link: string; meta: string };
type ToolResult =
  { kind: 'lines'; lines: readonly ResultLine[]; isCut: boolean } | ({ kind: 'text' } & BoundedText);
type BoundedText = { text: string; isCut: boolean };

/** A step may have written a whole file: rendering that would freeze the screen. */
const MAX_TEXT_LENGTH = 6000;
const MAX_LINES = 20;
const MAX_TITLE_LENGTH = 120;

/** Fields for the assistant or for the reply's cards, not for readers. */
const INTERNAL_FIELDS = new Set([
  'status',
  'required_output',
  'note',
  'card',
  'citation',
  'cards',
  'marker',
  'instructions',
  'provider',
  'attribution',
  'engine',
  'connector_id',
  'platform_id',
  'provider_id',
  'actor',
  'actor_id',
  'source_provider',
  'api_path',
  'endpoint_path',
  'mode',
]);
const PRODUCT_TAG = /^\s*<qel[a-z]+>/;

const LIST_FIELDS = ['evidence', 'items', 'results', 'notes', 'videos'];
/**
 * Order matters in these lists of names: the earlier field is preferred when an entry has several.
 */
const TITLE_FIELDS = ['title', 'name', 'desc', 'text', 'content', 'question'];
const LINK_FIELDS = ['url', 'link', 'share_url', 'note_url'];
const META_FIELDS = ['stats', 'author', 'source', 'date', 'published'];

export const boundedText = (text: string): BoundedText => ({
  text: cutText(text, MAX_TEXT_LENGTH),
  isCut: text.length > MAX_TEXT_LENGTH,
});

/** The last part of a text, without half an emoji at its beginning. */
export const textEnd = (text: string, length: number): string =>
  text.length > length ? text.slice(-length).replace(/^[\uDC00-\uDFFF]/, '') : text;

/**
 * Null and undefined become an empty text, while 0 and false stay visible as "0" and "false".
 */
export const asText = (value: unknown): string =>
  typeof value === 'object' && value !== null ? JSON.stringify(value, null, 2) : String(value ?? '');

/**
 * Text that can't be parsed is kept as it is: "{boats}" stays "{boats}".
 */
export const formattedText = (value: unknown): BoundedText =>
  boundedText(asText(parseMaybeJson(value) ?? value));

/**
 * Looks at the top level only, so entries inside a list keep their fields. An array is returned
 * unchanged.
 */
function withoutInternalFields(value: object): unknown {
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).filter(
      ([key, member]) =>
        !INTERNAL_FIELDS.has(key) && !(typeof member === 'string' && PRODUCT_TAG.test(member)),
    ),
  );
}

const COMMAND_RESULT = ['ok', 'exit_code', 'output', 'stopped', 'timed_out', 'cwd'];

/** A command's output, when the command succeeded and nothing else is worth showing. */
function commandOutput(value: unknown): string | null {
  // A single unknown key is enough to give null, so that the caller shows the whole record and
  // loses nothing.
  if (!isRecord(value) || !Object.keys(value).every((key) => COMMAND_RESULT.includes(key))) return null;
  // A missing ok or exit_code counts as success. With exit_code 1 the record is shown as a whole.
  const succeeded = value.ok !== false && (value.exit_code ?? 0) === 0;
  return succeeded && typeof value.output === 'string' && value.output.trim() ? value.output.trimEnd() : null;
}

/**
 * Gives null for an empty list, for one with an entry that is no record, such as [1,2], and when
 * no entry has a title or link. The caller then falls back to text.
 */
function linesOf(list: readonly unknown[]): ToolResult | null {
  if (!list.length || !list.every(isRecord)) return null;
  // Titles stay uncut here, so that isCut can still tell that one was too long.
  const titles = list.map((entry) => firstString(entry, TITLE_FIELDS));
  const lines = list.slice(0, MAX_LINES).flatMap((entry, index) => {
    const link = firstString(entry, LINK_FIELDS);
    const title = cutText(titles[index] || link, MAX_TITLE_LENGTH);
    const meta = cutText(firstString(entry, META_FIELDS), MAX_TITLE_LENGTH);
    // The link's host is added where title and meta don't already name it: "Bank" from bank.com
    // with a link to evil.com reads "bank.com · evil.com". An entry with neither title nor link is
    // dropped.
    return title ? [{ title, link, meta: joinWithDots(meta, hostToShow(`${title} ${meta}`, link)) }] : [];
  });
  const isCut = list.length > MAX_LINES || titles.some(({ length }) => length > MAX_TITLE_LENGTH);
  return lines.length ? { kind: 'lines', lines, isCut } : null;
}

/** Prepares a step's result for reading: a list of titles if it contains one, otherwise text. */
export function toolResult(output: unknown): ToolResult {
  const parsed = parseMaybeJson(output);
  if (!parsed) return { kind: 'text', ...boundedText(String(output ?? '')) };
  const value = withoutInternalFields(parsed);
  // The first of these fields that isn't null decides, even if it turns out not to be a usable
  // list.
  const list = isRecord(value)
    ? LIST_FIELDS.map((key) => value[key]).find((member) => member != null)
    : value;
  const found = Array.isArray(list) ? linesOf(list) : null;
  // Internal fields are gone by now, so a "status" beside a command's output doesn't keep
  // commandOutput from recognising it.
  return found ?? { kind: 'text', ...boundedText(commandOutput(value) ?? JSON.stringify(value, null, 2)) };
}
