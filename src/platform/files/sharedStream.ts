import { requireOptionalNativeModule } from 'expo';
import { list, record, text } from '@/lib/readers';
import type { SharedRest } from './sharedPayload';

/** Our own, in `modules/`. */
const native = requireOptionalNativeModule<{
  takeSharedStream(): Promise<unknown>;
  takeLatePicks(): Promise<unknown>;
}>('SharedStream');

const rest = record({}, { uri: text, name: text, mimeType: text, caption: text });

/** What the sharing library passes over of what another app shared last. Given once; never fails. */
export async function takeSharedRest(): Promise<SharedRest> {
  const { uri, name, mimeType, caption } = rest(await native?.takeSharedStream().catch(() => null)) ?? {};
  return {
    file: uri ? { uri, name: name ?? undefined, mimeType: mimeType ?? null } : null,
    caption: caption?.trim() ?? '',
  };
}

const picks = list(record({ uri: text }, { name: text, mimeType: text }));

/** Files of other apps, chosen in a picker behind which the system had ended the app. Given once. */
export const takeLatePicks = async () => picks(await native?.takeLatePicks()) ?? [];
