/*
 * Holds what another app has shared until the app clears it. Reading leaves the payloads in place,
 * so a second read returns them again.
 */
import type * as Device from '@/platform/shareIntake';

export type { SharedPayload } from '@/platform/shareIntake';

let payloads: readonly Device.SharedPayload[] = [];

export const SHARE_INTENT_HOST = 'expo-sharing';
export const readSharedPayloads: typeof Device.readSharedPayloads = async () => payloads;
export const clearSharedPayloads: typeof Device.clearSharedPayloads = async () => {
  payloads = [];
};

const names = new Map<string, string>();
/**
 * Names outlive `clearSharedPayloads`; an address that was never named gives null.
 */
export const offeredName: typeof Device.offeredName = (uri) => names.get(uri) ?? null;
export const nameOffered = (uri: string, name: string) => names.set(uri, name);

/** Another app hands something over. Files are offered under the address in `value`. */
export function shareIntoApp(...shared: readonly Device.SharedPayload[]) {
  // Replaces what was waiting instead of adding to it.
  payloads = shared;
}
