import { withVoiceCallError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import { answerOf, type CallOptions, get, patch, post, put, remove, SHORT_MS } from '@/api/request/calls';
import { requireAiDataConsentForAction } from '@/api/request/gates/aiDataGate';
import { parseUploadWithErrorCode } from '@/api/uploads/uploadAnswers';
import { uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { anything, flag, id, list, number, orNull, type Read, record, text } from '@/lib/readers';
import { recordingFile } from './recordingTypes';

const SETTINGS_MS = 15_000;
const BACKGROUND_MS = 20_000;
const CLONE_UPLOAD_MS = 90_000;
const AVATAR_UPLOAD_MS = 120_000;

const config = record(
  {},
  {
    enabled: flag,
    video: flag,
    camera: flag,
    screen: flag,
  },
);

const clone = record(
  { id },
  {
    name: text,
    /** "training", "ready" or "failed". */
    status: text,
    error: text,
  },
);

const voices = record(
  {},
  {
    enabled: flag,
    reason: text,
    default_voice: id,
    selected: id,
    groups: list(record({ id }, { name: text })),
    voices: list(record({ id }, { name: text, desc: text, group: id })),
    clones: list(clone),
    clone_limit: number,
  },
);
export type VoiceCallVoices = Read<typeof voices>;

const avatar = record(
  { id },
  {
    kind: text,
    name: text,
    desc: text,
    /** "processing", "ready" or "failed". */
    status: text,
    /** "background": the background is being generated. */
    stage: text,
    error: text,
    notice: text,
    voice: id,
    default_voice: id,
    voice_name: text,
    scene: text,
    version: id,
  },
);
export type VideoAvatar = Read<typeof avatar>;

const avatars = record(
  {},
  { selected: id, presets: list(avatar), photos: list(avatar), photo_limit: number },
);
export type VideoAvatars = Read<typeof avatars>;

const chosen = record({}, { selected: id });
const clonedVoice = record({}, { clone, selected: id });
const madeAvatar = record({}, { avatar });

const explained = <T>(call: Promise<T>): Promise<T> =>
  call.catch((error: unknown) => {
    throw withVoiceCallError(error);
  });

function withText(fields: Record<string, string>, optional: Record<string, string | undefined>) {
  const given = Object.entries(optional).map(([name, value]) => [name, value?.trim() ?? ''] as const);
  return { ...fields, ...Object.fromEntries(given.filter(([, value]) => value)) };
}

const settings = (opts?: CallOptions) => ({ ...opts, timeoutMs: SETTINGS_MS });
const cloneAddress = (cloneId: string) => path`/voice-call/clones/${cloneId.replace(/^clone:/, '')}`;

type CloneSample = {
  source: 'record' | 'upload';
  lang: string;
  name?: string;
  fileName?: string;
  mime?: string;
};
type AvatarPhoto = { lang: string; name?: string; scene?: string; fileName?: string; mime?: string };

export const voiceCallCalls = {
  voiceCallConfig: (opts?: CallOptions) =>
    get('/voice-call/config', config, { ...opts, timeoutMs: SHORT_MS }),
  voiceCallVoices: (lang: string, opts?: CallOptions) =>
    explained(get(withQuery('/voice-call/voices', { lang }), voices, settings(opts))),
  setVoiceCallVoice: (voice: string) => explained(put('/voice-call/voice', { voice }, chosen, settings())),

  async createVoiceClone(uri: string, sample: CloneSample) {
    await requireAiDataConsentForAction();
    const { source, lang, name } = sample;
    const file = recordingFile(uri, 'voice', 'calls');
    return answerOf(
      uploadLocalFile(
        '/voice-call/clones',
        { uri, name: sample.fileName || file.name, mime: sample.mime || file.mime },
        {
          fieldName: 'file',
          fields: withText({ source, lang }, { name }),
          timeoutMs: CLONE_UPLOAD_MS,
          parse: parseUploadWithErrorCode,
        },
      ),
      clonedVoice,
    );
  },
  renameVoiceClone: (cloneId: string, name: string) =>
    explained(patch(cloneAddress(cloneId), { name }, clonedVoice, settings())),
  deleteVoiceClone: (cloneId: string) => explained(remove(cloneAddress(cloneId), orNull(chosen), settings())),

  videoAvatars: (lang: string, opts?: CallOptions) =>
    explained(get(withQuery('/voice-call/avatars', { lang }), avatars, settings(opts))),
  chooseVideoAvatar: (avatarId: string) =>
    explained(put('/voice-call/avatar', { avatar: avatarId }, anything, settings())),
  setVideoAvatarVoice: (avatarId: string, voice: string) =>
    explained(put('/voice-call/avatar-voice', { avatar: avatarId, voice }, anything, settings())),
  async createVideoAvatar(uri: string, photo: AvatarPhoto) {
    await requireAiDataConsentForAction();
    const { lang, name, scene } = photo;
    return answerOf(
      uploadLocalFile(
        '/voice-call/avatars',
        { uri, name: photo.fileName || 'photo.jpg', mime: photo.mime || 'image/jpeg' },
        {
          fieldName: 'file',
          fields: withText({ lang }, { name, scene }),
          timeoutMs: AVATAR_UPLOAD_MS,
          parse: parseUploadWithErrorCode,
        },
      ),
      madeAvatar,
    );
  },
  restageVideoAvatar: (avatarId: string, scene: string, lang: string) =>
    explained(
      post(path`/voice-call/avatars/${avatarId}/background`, { scene: scene.trim(), lang }, madeAvatar, {
        timeoutMs: BACKGROUND_MS,
      }),
    ),
  renameVideoAvatar: (avatarId: string, name: string, lang: string) =>
    explained(
      patch(withQuery(path`/voice-call/avatars/${avatarId}`, { lang }), { name }, anything, settings()),
    ),
  deleteVideoAvatar: (avatarId: string) =>
    explained(remove(path`/voice-call/avatars/${avatarId}`, anything, settings())),
};
