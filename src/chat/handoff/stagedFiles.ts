import type { PickedFile } from '@/composer/attachments/pickedFile';

type Outcome = { files: readonly PickedFile[] } | { error: unknown };

const staged = new Map<string, Promise<Outcome>>();

/** Leaves files for the chat that opens next. Only who holds the key can take them, and only once. */
export function stageAssistantFiles(files: readonly PickedFile[] | Promise<readonly PickedFile[]>): string {
  const key = `${Date.now()}:${Math.random().toString(36).slice(2)}`;
  staged.set(
    key,
    Promise.resolve(files).then(
      (ready) => ({ files: ready }),
      (error: unknown) => ({ error }),
    ),
  );
  return key;
}

export async function takeAssistantFiles(key: string): Promise<readonly PickedFile[]> {
  const outcome = await staged.get(key);
  staged.delete(key);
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
