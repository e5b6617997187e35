import { type Fields, isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { persistedValue } from './persistedValue';

/** The maximum length of a tool call's input and output together, as JSON. */
const DETAIL_LENGTH = 4096;
/** The maximum length of all inputs and outputs of one message. */
const MESSAGE_BUDGET = 65_536;
const STATUS_LENGTH = 80;

type StoredForms = {
  complete: { row: Fields; cost: number } | null;
  omitted(): Fields;
};

/** Cached by tool call, because a growing transcript is stored many times. */
const formsByRow = new WeakMap<Fields, StoredForms>();

const tooLong = (value: unknown) => typeof value === 'string' && value.length > DETAIL_LENGTH;

function identityOf(row: Fields): Fields {
  const state = isRecord(row.state) && JSON.stringify(row.state).length <= DETAIL_LENGTH;
  const copy = persistedValue({
    id: row.id,
    name: row.name,
    public_name: row.public_name,
    // After a restart, no stored tool call can still be running.
    status: row.status === 'running' ? 'unknown' : row.status,
    success: row.success,
    cancelled: row.cancelled,
    detailsTruncated: row.detailsTruncated,
    detailsDeferred: row.detailsDeferred,
    text_offset: row.text_offset,
    parent_id: row.parent_id,
    state: state ? row.state : undefined,
  });
  return isRecord(copy) ? copy : {};
}

function completeForm(row: Fields, identity: Fields): StoredForms['complete'] {
  const { input, output } = row;
  if (row.detailsOmitted || tooLong(input) || tooLong(output)) return null;
  const details = JSON.stringify({ input, output });
  if (details.length > DETAIL_LENGTH) return null;
  const copy = persistedValue({ input, output });
  if (!isRecord(copy) || JSON.stringify(copy) !== details) return null;
  return { row: { ...identity, ...copy }, cost: details.length };
}

function outcomeRecord(output: unknown): Fields {
  if (isRecord(output)) return output;
  if (typeof output !== 'string' || !/^\s*\{/.test(output) || !/"(ok|status|cancelled)"/.test(output)) {
    return {};
  }
  const parsed = parseJson(output);
  return isRecord(parsed) ? parsed : {};
}

function omittedForm(row: Fields, identity: Fields): Fields {
  const { ok, status, cancelled } = outcomeRecord(row.output);
  const outcome = {
    ...(typeof ok === 'boolean' && { ok }),
    ...(typeof status === 'string' && { status: status.slice(0, STATUS_LENGTH) }),
    ...(typeof cancelled === 'boolean' && { cancelled }),
  };
  return { ...identity, detailsOmitted: true, output: JSON.stringify(outcome) };
}

function storedForms(row: Fields): StoredForms {
  const known = formsByRow.get(row);
  if (known) return known;
  const identity = identityOf(row);
  let omitted: Fields | undefined;
  const forms: StoredForms = {
    complete: completeForm(row, identity),
    omitted() {
      omitted ??= omittedForm(row, identity);
      return omitted;
    },
  };
  formsByRow.set(row, forms);
  return forms;
}

export function sanitizePersistedTools(tools: unknown): Fields[] | undefined {
  if (!Array.isArray(tools)) return undefined;
  let budget = MESSAGE_BUDGET;
  return tools.filter(isRecord).map((row) => {
    const { complete, omitted } = storedForms(row);
    if (!complete || complete.cost > budget) return omitted();
    budget -= complete.cost;
    return complete.row;
  });
}
