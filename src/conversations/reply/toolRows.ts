import { isRecord } from '@/lib/isRecord';
import { anything, fields, flag, id, number, type Read, record, text } from '@/lib/readers';

type ToolStatus = 'running' | 'pending' | 'queued' | 'completed' | 'error' | 'cancelled' | 'unknown';

const readWholeRow = record(
  { id, name: text },
  {
    /** The displayed name, if it differs from `name`. */
    public_name: text,
    /** The server's own word while the reply is running, and then a `ToolStatus`. */
    status: text,
    success: flag,
    cancelled: flag,
    input: anything,
    output: anything,
    text_offset: number,
    parent_id: id,
    state: fields,
    progress: text,
    progressTruncated: flag,
    /** Input and output were left out. */
    detailsOmitted: flag,
    /** Input or output was shortened. */
    detailsTruncated: flag,
    /** The server sends the whole input and output on request. */
    detailsDeferred: flag,
    /** The user has done what the step was waiting for, although the server's record still says that it waits. */
    handedBack: flag,
  },
);

/** One step of a reply, such as a search, a command or a question. */
export type ToolRow = Read<typeof readWholeRow>;

/** The state of a running reply has steps that are identified by `call_id`, or only by their name. */
export function toolRow(value: unknown): ToolRow | undefined {
  const row = readWholeRow(value);
  if (row || !isRecord(value)) return row;
  return readWholeRow({
    ...value,
    id: id(value.id) ?? id(value.call_id) ?? value.name,
    name: text(value.name) ?? '',
  });
}

type Outcome = { readonly status?: unknown; readonly success?: unknown; readonly cancelled?: unknown };

export function toolLifecycleStatus({ status, success, cancelled }: Outcome): ToolStatus {
  if (status === 'cancelled' || cancelled === true) return 'cancelled';
  if (success === false || status === 'error' || status === 'failed') return 'error';
  if (status === undefined || status === null || status === '') return 'completed';
  if (status === 'running' || status === 'completed' || status === 'pending' || status === 'queued') {
    return status;
  }
  return 'unknown';
}

/** `parent_id` is the id of the step that started this one. */
export function toolRowNesting(value: unknown): Pick<ToolRow, 'parent_id' | 'state'> {
  if (!isRecord(value)) return {};
  const parent = id(value.parent_id);
  return { ...(parent && { parent_id: parent }), ...(isRecord(value.state) && { state: value.state }) };
}

const nameOf = (step: Record<string, unknown>) => id(step.public_name) ?? id(step.name);

export const outputText = (output: unknown) =>
  typeof output === 'string' ? output : output == null ? '' : JSON.stringify(output);

/** The steps of a saved reply. */
export function historyTools(results: unknown): ToolRow[] | undefined {
  if (!Array.isArray(results)) return undefined;
  const rows: ToolRow[] = [];
  for (const step of results) {
    const name = isRecord(step) ? nameOf(step) : undefined;
    if (!name) continue;
    rows.push({
      id: (step.id && id(step.id)) || `${name}-${rows.length}`,
      name,
      // The step was saved while running, and never ended.
      status: step.status === 'running' ? 'unknown' : toolLifecycleStatus(step),
      input: step.input,
      output: outputText(step.output),
      ...(step.detailsOmitted === true && { detailsOmitted: true }),
      ...(step.detailsTruncated === true && { detailsTruncated: true }),
      ...(step.detailsDeferred === true && { detailsDeferred: true }),
      ...(typeof step.text_offset === 'number' && { text_offset: step.text_offset }),
      ...toolRowNesting(step),
    });
  }
  return rows.length ? rows : undefined;
}
