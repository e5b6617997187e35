import { requireOptionalNativeModule } from 'expo';
import { record, text } from '@/lib/readers';
import type { SharedFile } from './sharedPayload';

/** Our own, in `modules/`: the sharing library says nothing of a single plain text file. */
const native = requireOptionalNativeModule<{ takeSharedStream(): Promise<unknown> }>('SharedStream');

const stream = record({ uri: text }, { name: text, mimeType: text });

/** The single file that another app shared last. Given once; never fails. */
export async function takeSharedStream(): Promise<SharedFile | null> {
  const given = stream(await native?.takeSharedStream().catch(() => null));
  if (!given) return null;
  return { uri: given.uri, name: given.name ?? undefined, mimeType: given.mimeType ?? null };
}
