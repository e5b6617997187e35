import { flag, id, list, nameText, number, type Read, type Reader, record, text } from '@/lib/readers';

/** Pages hold numbers as text too. */
const anyText: Reader<string> = (value) => text(typeof value === 'number' ? String(value) : value);

const pageField = record(
  { id },
  {
    label: nameText,
    placeholder: nameText,
    value: anyText,
    secret: flag,
    masked: flag,
    required: flag,
    options: list(record({ value: anyText }, { label: nameText })),
    multiline: flag,
    /** Which kind of date, in the words of web pages. */
    date: text,
    keyboard: text,
    autocomplete: text,
    max_length: number,
  },
);
export type BrowserLoginField = Read<typeof pageField>;

/** What a page in the assistant's browser needs of the user, and where. */
export const browserRequestMembers = {
  /** "login", "code", "form" or "confirm". */
  kind: text,
  host: nameText,
  origin: text,
  url: text,
  conversation_id: id,
  /** The step that waits for it. */
  call_id: id,
  /** The browser is that of a linked computer. */
  local: flag,
  device_id: text,
  computer: nameText,
  hint: text,
  /** Of the page's button that a confirmation presses. */
  label: nameText,
  submit_label: nameText,
  secret: flag,
  fields: list(pageField),
  username: text,
  username_field: flag,
  numeric: flag,
  /** "watching" or "none": whether the browser looks into a mailbox for the code. */
  mail: text,
  inboxes: list(text),
};

export const browserLoginRequest = record({ request_id: id }, { status: text, ...browserRequestMembers });
export type BrowserLoginRequest = Read<typeof browserLoginRequest>;
