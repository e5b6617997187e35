import { requireOptionalNativeModule } from 'expo';
import { list, record, text } from '@/lib/readers';
import type { OfferedFile, SkippedShare } from '../files/sharedPayload';

/** Our own module in `modules/`, for parts of the launch intent that no library reads. */
const native = requireOptionalNativeModule<{
  takeReturn(): boolean;
  takeSkippedShare(): Promise<unknown>;
  takeInterruptedPicks(): Promise<unknown>;
  describeFile(uri: string): Promise<unknown>;
}>('LaunchIntent');

/** True only for the first call after Android has ended the app in the background. */
export const wasEndedInBackground = (): boolean => native?.takeReturn() === true;

const readSkippedShare = record({}, { file: text, words: text });

/** Shared content that the sharing library omits. Returned only once; never rejects. */
export async function takeSkippedShare(): Promise<SkippedShare> {
  const { file, words } = readSkippedShare(await native?.takeSkippedShare().catch(() => null)) ?? {};
  return { file: file ? { uri: file, mimeType: null } : null, text: words?.trim() ?? '' };
}

const readDescription = record({}, { name: text, mimeType: text });

export async function describeFile(uri: string): Promise<OfferedFile> {
  const { name = null, mimeType = null } =
    readDescription(await native?.describeFile(uri).catch(() => null)) ?? {};
  return { name, mimeType };
}

const readPicks = list(record({ uri: text }, { name: text, mimeType: text }));

/** Files from a picker that was open when Android ended the app. Returned only once. */
export const takeInterruptedPicks = async () => readPicks(await native?.takeInterruptedPicks()) ?? [];
