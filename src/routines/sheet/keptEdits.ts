/*
 * Keeps the unsaved edits of a routine form under a key, both in memory and as JSON on the device,
 * and brings them back after a restart. What comes from the device is checked part by part, so one
 * unreadable part is dropped without losing the others.
 */
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { either, flag, list, number, oneOf, orNull, type Reader, record, text } from '@/lib/readers';
import { ROUTINE_PRESETS, ROUTINE_UNITS } from '../routineRecords';
import { setUnsentEdits, unsentEdits } from '../unsentEdits';
import { FORM_PARTS, type FormPart, NOTIFY_CHOICES, type RoutineForm, RUN_LOCATIONS } from './routineForm';

const modelChoice = record({ effort: text }, { value: text });

/**
 * The mapped type demands a reader for each form part, so a new part doesn't compile until it can
 * be restored.
 */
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
    // Parts that weren't kept are skipped before their reader runs: `{"skill":null}` restores the
    // choice of no skill, while `{}` leaves the skill unedited.
    if (!isRecord(value) || !Object.hasOwn(value, part)) return;
    const found = READERS[part](value[part]);
    // Null is a valid edit; only undefined means that the value couldn't be read.
    if (found !== undefined) edits[part] = found;
  };
  for (const part of FORM_PARTS) read(part);
  return edits;
}

const nameOf = (key: string) => `routine:${key}`;

/** Also on the device: the system may end the app while its user looks something up elsewhere. */
export function keepEdits(key: string, edits: Partial<RoutineForm>) {
  setUnsentEdits(key, edits);
  // Without edits, null is stored instead of an empty object, so nothing is left to restore.
  keepText(nameOf(key), Object.keys(edits).length ? JSON.stringify(edits) : null);
}

/** Takes over what the last run of the app has left. */
export function restoreEdits(key: string) {
  const kept = keptText(nameOf(key));
  // Edits in memory win over the stored copy, which is read only if memory holds none for this
  // key.
  if (kept && !Object.keys(unsentEdits(key)).length) setUnsentEdits(key, readEdits(parseJson(kept)));
}
