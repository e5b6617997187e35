import { requireOptionalNativeModule } from 'expo';
import { list, record, text } from '@/lib/readers';
import type { OfferedFile, SharedRest } from '../files/sharedPayload';

/** Our own, in `modules/`: what the app was opened with reaches the scripts by libraries, but not all of it. */
const native = requireOptionalNativeModule<{
  takeReturn(): boolean;
  takeSharedRest(): Promise<unknown>;
  takeLatePicks(): Promise<unknown>;
  describeFile(uri: string): Promise<unknown>;
}>('Opening');

/** The system had ended the app behind others, and its user comes back to it as if it were still there. Told once. */
export const isBroughtBack = (): boolean => native?.takeReturn() === true;

const rest = record({}, { file: text, words: text });

/** What the sharing library passes over of what another app shared last. Given once; never fails. */
export async function takeSharedRest(): Promise<SharedRest> {
  const { file, words } = rest(await native?.takeSharedRest().catch(() => null)) ?? {};
  return { file: file ? { uri: file, mimeType: null } : null, words: words?.trim() ?? '' };
}

const about = record({}, { name: text, mimeType: text });

/** What another app calls a file of its own. Never fails. */
export async function describeFile(uri: string): Promise<OfferedFile> {
  const { name = null, mimeType = null } = about(await native?.describeFile(uri).catch(() => null)) ?? {};
  return { name, mimeType };
}

const picks = list(record({ uri: text }, { name: text, mimeType: text }));

/** Files of other apps, chosen in a picker behind which the system had ended the app. Given once. */
export const takeLatePicks = async () => picks(await native?.takeLatePicks()) ?? [];
