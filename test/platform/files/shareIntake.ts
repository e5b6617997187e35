import type * as Device from '@/platform/files/shareIntake';

export type { SharedPayload } from '@/platform/files/shareIntake';

let payloads: readonly Device.SharedPayload[] = [];

export const ownAppId = 'app.duriv';
export const SHARE_INTENT_HOST = 'expo-sharing';
export const readSharedPayloads: typeof Device.readSharedPayloads = async () => payloads;
export const clearSharedPayloads: typeof Device.clearSharedPayloads = async () => {
  payloads = [];
};

const names = new Map<string, string>();
export const describeFile: typeof Device.describeFile = async (uri) => ({
  name: names.get(uri) ?? null,
  mimeType: null,
});
export const nameOfferedFile = (uri: string, name: string) => void names.set(uri, name);

export function shareIntoApp(...shared: readonly Device.SharedPayload[]) {
  payloads = shared;
}
