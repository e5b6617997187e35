import type { PickedFile } from '@/composer/attachments/pickedFile';
import { createHandover } from './handover';

type Outcome = { files: readonly PickedFile[] } | { error: unknown };

const staged = createHandover<Promise<Outcome>>();

/** Leaves files for the chat that opens next, also while they are still being made. */
export const stageAssistantFiles = (files: readonly PickedFile[] | Promise<readonly PickedFile[]>): string =>
  staged.leave(
    Promise.resolve(files).then(
      (ready) => ({ files: ready }),
      (error: unknown) => ({ error }),
    ),
  );

export async function takeAssistantFiles(key: string): Promise<readonly PickedFile[]> {
  const outcome = await staged.take(key);
  if (!outcome) return [];
  if ('error' in outcome) throw outcome.error;
  return outcome.files;
}

/** What somebody has said to another screen. */
export type VoiceTake = {
  uri: string;
  /** As the recorder tells it. */
  mime?: string;
  durationSec?: number;
  transcript?: string;
  transcriptId?: string;
};

const VOICE_TYPES = [
  { mime: 'audio/mp4', ending: 'm4a', uris: /\.(m4a|caf|mp4)(\?|$)/i },
  { mime: 'audio/webm', ending: 'webm', uris: /\.webm(\?|$)/i },
  { mime: 'audio/wav', ending: 'wav', uris: /./ },
] as const;

/** A voice take as a file of a message. */
export function assistantVoiceFile({ uri, mime = '', ...take }: VoiceTake): PickedFile {
  const type =
    VOICE_TYPES.find((one) => mime.startsWith(one.mime)) ??
    VOICE_TYPES.find(({ uris }) => uris.test(uri)) ??
    VOICE_TYPES[0];
  return {
    ...take,
    uri,
    name: `voice-${Date.now()}.${type.ending}`,
    mime: type.mime,
    isImage: false,
    isAudio: true,
  };
}
