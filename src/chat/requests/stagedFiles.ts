import type { PickedFile } from '@/files/pickedFile';
import { createHandover } from './handover';

type Outcome = { files: readonly PickedFile[] } | { error: unknown };

const staged = createHandover<Promise<Outcome>>();

/** Keeps files for the chat that opens next. The returned key goes into its route. */
export const stageAssistantFiles = (files: readonly PickedFile[] | Promise<readonly PickedFile[]>): string =>
  staged.put(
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

export type VoiceTake = {
  uri: string;
  /** As reported by the recorder. */
  mime?: string;
  durationSec?: number;
  transcript?: string;
  transcriptId?: string;
};

const VOICE_TYPES = [
  { mime: 'audio/mp4', extension: 'm4a', uriPattern: /\.(m4a|caf|mp4)(\?|$)/i },
  { mime: 'audio/webm', extension: 'webm', uriPattern: /\.webm(\?|$)/i },
  { mime: 'audio/wav', extension: 'wav', uriPattern: /./ },
] as const;

/** Turns a recording into a file that a message can carry. */
export function assistantVoiceFile({ uri, mime = '', ...take }: VoiceTake): PickedFile {
  const type =
    VOICE_TYPES.find((voiceType) => mime.startsWith(voiceType.mime)) ??
    VOICE_TYPES.find(({ uriPattern }) => uriPattern.test(uri)) ??
    VOICE_TYPES[0];
  return {
    ...take,
    uri,
    name: `voice-${Date.now()}.${type.extension}`,
    mime: type.mime,
    isImage: false,
    isAudio: true,
  };
}
