import { called, flag, id, list, number, type Read, type Reader, record, text } from '@/lib/readers';
import { showUnseenSigns } from '@/lib/unseenSigns';

/** Pages hold numbers as text too. */
const anyText: Reader<string> = (value) => text(typeof value === 'number' ? String(value) : value);

const pageField = record(
  { id },
  {
    label: called,
    placeholder: called,
    value: anyText,
    secret: flag,
    masked: flag,
    required: flag,
    options: list(record({ value: anyText }, { label: called })),
    multiline: flag,
    /** Which kind of date, in the words of web pages. */
    date: text,
    keyboard: text,
    autocomplete: text,
    max_length: number,
  },
);
export type BrowserLoginField = Read<typeof pageField>;

/**
 * Whoever sends a form agrees to what is filled in already: it goes out as it is read. Choices are known to the page by
 * their values, and nobody reads what is masked.
 */
const browserLoginField: Reader<BrowserLoginField> = (given) => {
  const field = pageField(given);
  if (!field?.value || field.masked || field.options?.length) return field;
  const value = showUnseenSigns(field.value, 'read');
  return value === field.value ? field : { ...field, value };
};

/** What a page in the assistant's browser needs of the user, and where. */
export const browserRequestMembers = {
  /** "login", "code", "form" or "confirm". */
  kind: text,
  host: called,
  origin: text,
  url: text,
  conversation_id: id,
  /** The step that waits for it. */
  call_id: id,
  /** The browser is that of a linked computer. */
  local: flag,
  device_id: text,
  computer: called,
  hint: text,
  /** Of the page's button that a confirmation presses. */
  label: called,
  submit_label: called,
  secret: flag,
  fields: list(browserLoginField),
  username: text,
  username_field: flag,
  numeric: flag,
  /** "watching" or "none": whether the browser looks into a mailbox for the code. */
  mail: text,
  inboxes: list(text),
};

export const browserLoginRequest = record({ request_id: id }, { status: text, ...browserRequestMembers });
export type BrowserLoginRequest = Read<typeof browserLoginRequest>;
