/*
 * Prepares the tool calls of a message for storage and keeps their size within limits. A row has
 * two stored forms: one with its input and output, and one that keeps just the outcome and is
 * marked with `detailsOmitted`. sanitizePersistedTools goes through the rows in order and takes
 * the full form while the message's budget lasts. The forms are cached by row object, so a row
 * that is changed in place after its first use would still be stored in its old form.
 */
import { type Fields, isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { persistedValue } from './persistedValue';

/** The maximum length of a tool call's input and output together, as JSON. */
const MAX_DETAIL_LENGTH = 4096;
/** The maximum length of all inputs and outputs of one message. */
const MAX_MESSAGE_DETAILS = 65_536;
const MAX_STATUS_LENGTH = 80;

type StoredForms = {
  /**
   * Null if the details are too long, already left out, or changed by the copy.
   */
  withDetails: { row: Fields; length: number } | null;
  withoutDetails(): Fields;
};

/** Cached by tool call, because a growing transcript is stored many times. */
const formsByRow = new WeakMap<Fields, StoredForms>();

/**
 * Spares the JSON step for strings that exceed the limit on their own.
 */
const tooLong = (value: unknown) => typeof value === 'string' && value.length > MAX_DETAIL_LENGTH;

function basicFieldsOf(row: Fields): Fields {
  const hasSmallState = isRecord(row.state) && JSON.stringify(row.state).length <= MAX_DETAIL_LENGTH;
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
    state: hasSmallState ? row.state : undefined,
  });
  return isRecord(copy) ? copy : {};
}

function rowWithDetails(row: Fields, basicFields: Fields): StoredForms['withDetails'] {
  const { input, output } = row;
  if (row.detailsOmitted || tooLong(input) || tooLong(output)) return null;
  const details = JSON.stringify({ input, output });
  if (details.length > MAX_DETAIL_LENGTH) return null;
  // An input with an `authorization` field loses it here, so the two JSON texts differ and the row
  // is stored without details.
  const copy = persistedValue({ input, output });
  // If the copy was shortened or cleaned, the details count as left out.
  if (!isRecord(copy) || JSON.stringify(copy) !== details) return null;
  return { row: { ...basicFields, ...copy }, length: details.length };
}

function outcomeRecord(output: unknown): Fields {
  if (isRecord(output)) return output;
  // A quick test before parsing: text must begin with a brace and mention one of the three names.
  if (typeof output !== 'string' || !/^\s*\{/.test(output) || !/"(ok|status|cancelled)"/.test(output)) {
    return {};
  }
  const parsed = parseJson(output);
  return isRecord(parsed) ? parsed : {};
}

function rowWithoutDetails(row: Fields, basicFields: Fields): Fields {
  const { ok, status, cancelled } = outcomeRecord(row.output);
  const outcome = {
    ...(typeof ok === 'boolean' && { ok }),
    ...(typeof status === 'string' && { status: status.slice(0, MAX_STATUS_LENGTH) }),
    ...(typeof cancelled === 'boolean' && { cancelled }),
  };
  // An output of {"ok":true,"text":"Hi"} is stored as {"ok":true}, and one without these fields as
  // {}.
  return { ...basicFields, detailsOmitted: true, output: JSON.stringify(outcome) };
}

function storedForms(row: Fields): StoredForms {
  const cached = formsByRow.get(row);
  if (cached) return cached;
  const basicFields = basicFieldsOf(row);
  let withoutDetails: Fields | undefined;
  const forms: StoredForms = {
    withDetails: rowWithDetails(row, basicFields),
    withoutDetails() {
      // Built on demand and kept, so a row stored with its details isn't searched for an outcome.
      withoutDetails ??= rowWithoutDetails(row, basicFields);
      return withoutDetails;
    },
  };
  formsByRow.set(row, forms);
  return forms;
}

export function sanitizePersistedTools(tools: unknown): Fields[] | undefined {
  if (!Array.isArray(tools)) return undefined;
  let remainingLength = MAX_MESSAGE_DETAILS;
  return tools.filter(isRecord).map((row) => {
    const { withDetails, withoutDetails } = storedForms(row);
    // A row that doesn't fit doesn't end the budget: with 3,000 characters left, a row of 4,000
    // goes without details, but a later one of 2,000 keeps them and leaves 1,000.
    if (!withDetails || withDetails.length > remainingLength) return withoutDetails();
    remainingLength -= withDetails.length;
    return withDetails.row;
  });
}
