import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { addedLines } from '@/lib/addedLines';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { either, flag, list, number, oneOf, orNull, type Reader, record, text } from '@/lib/readers';
import { ROUTINE_PRESETS, ROUTINE_UNITS } from '../routineRecords';
import { setUnsentEdits, unsentEdits } from '../unsentEdits';
import { FORM_PARTS, type FormPart, NOTIFY_CHOICES, type RoutineForm, RUN_LOCATIONS } from './routineForm';

const modelChoice = record({ effort: text }, { value: text });

const READERS: { readonly [Part in FormPart]: Reader<RoutineForm[Part]> } = {
  name: text,
  instructions: text,
  context: either(record({ mode: oneOf('standalone') }), record({ mode: oneOf('thread'), chatId: text })),
  notify: oneOf(...NOTIFY_CHOICES),
  runLocation: oneOf(...RUN_LOCATIONS),
  model(value) {
    const choice = modelChoice(value);
    return choice && { value: choice.value ?? null, effort: choice.effort };
  },
  skill: orNull(text),
  connectors: orNull(list(text)),
  skipConfirmations: flag,
  schedule: record({
    frequency: oneOf(...ROUTINE_PRESETS),
    date: text,
    at: text,
    time: text,
    interval: text,
    unit: oneOf(...ROUTINE_UNITS),
    weekdays: list(number),
    monthday: text,
    endEnabled: flag,
    until: text,
  }),
  timezone: text,
};

function readEdits(value: unknown): Partial<RoutineForm> {
  const edits: Partial<RoutineForm> = {};
  const read = <Part extends FormPart>(part: Part) => {
    if (!isRecord(value) || !Object.hasOwn(value, part)) return;
    const found = READERS[part](value[part]);
    if (found !== undefined) edits[part] = found;
  };
  for (const part of FORM_PARTS) read(part);
  return edits;
}

const draftName = (key: string) => `routine:${key}`;

const originalDraftName = (key: string) => `routine-original:${key}`;

/**
 * Stores edits in memory and on the device, because Android may end the app. `savedForm` holds the values before the
 * first edit: its instructions are kept, too, to find out later what another device has added to them.
 */
export function storeEdits(key: string, edits: Partial<RoutineForm>, savedForm?: RoutineForm) {
  if (edits.instructions === undefined) keepText(originalDraftName(key), null);
  else if (savedForm && unsentEdits(key).instructions === undefined)
    keepText(originalDraftName(key), savedForm.instructions);
  setUnsentEdits(key, edits);
  keepText(draftName(key), Object.keys(edits).length ? JSON.stringify(edits) : null);
}

const linesOf = (text: string) => text.split('\n').map((line) => line.trim());

/** The user has decided to replace the instructions that another device has saved. */
export const ignoreLinesFromOthers = (key: string, savedText: string) =>
  keepText(originalDraftName(key), savedText);

/**
 * Returns the user's instructions, followed by the lines that another device has added since the user started
 * writing.
 */
export function mergeLinesFromOthers(key: string, userText: string, savedText: string): string {
  const original = keptText(originalDraftName(key));
  if (original === null) return userText;
  const added = addedLines(linesOf(savedText), linesOf(original), linesOf(userText));
  return [userText, ...added].join('\n');
}

/** Call when a routine is opened: reads the edits that were stored before the app ended. */
export function restoreEdits(key: string) {
  const kept = keptText(draftName(key));
  if (kept && !Object.keys(unsentEdits(key)).length) setUnsentEdits(key, readEdits(parseJson(kept)));
}
