import { flag, id, list, nameText, number, type Read, type Reader, record, text } from '@/lib/readers';

const anyText: Reader<string> = (value) => text(typeof value === 'number' ? String(value) : value);

const pageField = record(
  { id },
  {
    label: nameText,
    placeholder: nameText,
    value: anyText,
    secret: flag,
    /** Hides what is typed. */
    masked: flag,
    required: flag,
    options: list(record({ value: anyText }, { label: nameText })),
    multiline: flag,
    /** The `type` of the HTML input: "date", "month", "time" … */
    date: text,
    keyboard: text,
    autocomplete: text,
    max_length: number,
  },
);
export type BrowserLoginField = Read<typeof pageField>;

export const browserRequestMembers = {
  /** "login", "code", "form" or "confirm". */
  kind: text,
  host: nameText,
  origin: text,
  url: text,
  conversation_id: id,
  call_id: id,
  local: flag,
  device_id: text,
  computer: nameText,
  hint: text,
  /** The text of the page's button that is pressed after the user's confirmation. */
  label: nameText,
  submit_label: nameText,
  secret: flag,
  fields: list(pageField),
  username: text,
  username_field: flag,
  numeric: flag,
  /** "watching": the browser looks for the code in a mailbox of the user; or "none". */
  mail: text,
  inboxes: list(text),
};

export const browserLoginRequest = record({ request_id: id }, { status: text, ...browserRequestMembers });
export type BrowserLoginRequest = Read<typeof browserLoginRequest>;
