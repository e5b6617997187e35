import { requireOptionalNativeModule } from 'expo';
import { record, text } from '@/lib/readers';
import type { SharedRest } from './sharedPayload';

/** Our own, in `modules/`. */
const native = requireOptionalNativeModule<{ takeSharedStream(): Promise<unknown> }>('SharedStream');

const rest = record({}, { uri: text, name: text, mimeType: text, caption: text });

/** What the sharing library passes over of what another app shared last. Given once; never fails. */
export async function takeSharedRest(): Promise<SharedRest> {
  const { uri, name, mimeType, caption } = rest(await native?.takeSharedStream().catch(() => null)) ?? {};
  return {
    file: uri ? { uri, name: name ?? undefined, mimeType: mimeType ?? null } : null,
    caption: caption?.trim() ?? '',
  };
}
