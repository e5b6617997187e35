import { requireOptionalNativeModule } from 'expo';
import { list, record, text } from '@/lib/readers';
import type { SharedRest } from '../files/sharedPayload';

/** Our own, in `modules/`: what the app was opened with reaches the scripts by libraries, but not all of it. */
const native = requireOptionalNativeModule<{
  takeReturn(): boolean;
  takeSharedRest(): Promise<unknown>;
  takeLatePicks(): Promise<unknown>;
}>('Opening');

/** The system had ended the app behind others, and its user comes back to it as if it were still there. Told once. */
export const isBroughtBack = (): boolean => native?.takeReturn() === true;

const rest = record({}, { uri: text, name: text, mimeType: text, words: text });

/** What the sharing library passes over of what another app shared last. Given once; never fails. */
export async function takeSharedRest(): Promise<SharedRest> {
  const { uri, name, mimeType, words } = rest(await native?.takeSharedRest().catch(() => null)) ?? {};
  return {
    file: uri ? { uri, name: name ?? undefined, mimeType: mimeType ?? null } : null,
    words: words?.trim() ?? '',
  };
}

const picks = list(record({ uri: text }, { name: text, mimeType: text }));

/** Files of other apps, chosen in a picker behind which the system had ended the app. Given once. */
export const takeLatePicks = async () => picks(await native?.takeLatePicks()) ?? [];
