/*
 * Handles the settings of voice and video calls: the configuration, the voices and their clones,
 * and the video avatars. Plain requests mostly go through withExplanation, which converts their
 * errors, and carry a timeout chosen here. The two uploads work differently: they wait for the
 * consent gate, then send a form with a longer timeout and a parser of their own for error codes.
 * Replies that contain `selected` tell the caller which voice or avatar is now chosen.
 */
import { withVoiceCallError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import {
  answerOf,
  type CallOptions,
  get,
  patch,
  post,
  put,
  remove,
  SHORT_TIMEOUT_MS,
} from '@/api/request/calls';
import { requireAiDataConsentForAction } from '@/api/request/gates/aiDataGate';
import { parseUploadWithErrorCode } from '@/api/uploads/uploadAnswers';
import { uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { anything, flag, id, list, number, orNull, type Read, record, text } from '@/lib/readers';
import { recordingFile } from './recordingTypes';

/**
 * Timeouts are in milliseconds: 15 seconds for settings, 20 for starting a new background, 90 for
 * a voice sample and 120 for an avatar photo.
 */
const SETTINGS_TIMEOUT_MS = 15_000;
const BACKGROUND_TIMEOUT_MS = 20_000;
const CLONE_UPLOAD_TIMEOUT_MS = 90_000;
const AVATAR_UPLOAD_TIMEOUT_MS = 120_000;

const callConfig = record(
  {},
  {
    enabled: flag,
    video: flag,
    camera: flag,
    screen: flag,
  },
);

/**
 * Used both for the entries of `clones` in the list of voices and for the single clone that
 * creating or renaming returns, so the two stay interchangeable.
 */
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
export type VoicesAnswer = Read<typeof voices>;

/**
 * Presets and the user's photos share this shape, as does the reply to creating or restaging an
 * avatar. `status` and `stage` are separate: `stage` tells which work is going on.
 */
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

const selection = record({}, { selected: id });
const clonedVoice = record({}, { clone, selected: id });
const avatarReply = record({}, { avatar });

/**
 * Rethrows inside catch, so the promise still rejects and callers must handle it; just the error
 * is replaced. Successful answers pass through unchanged.
 */
const withExplanation = <T>(call: Promise<T>): Promise<T> =>
  call.catch((error: unknown) => {
    throw withVoiceCallError(error);
  });

/** Adds the optional fields that aren't empty. */
function withFilledFields(fields: Record<string, string>, optional: Record<string, string | undefined>) {
  // Values are trimmed before the empty ones are dropped: { name: ' Studio ', scene: '  ' } adds
  // name "Studio" and no scene. A missing value counts as empty.
  const trimmed = Object.entries(optional).map(([name, value]) => [name, value?.trim() ?? ''] as const);
  return { ...fields, ...Object.fromEntries(trimmed.filter(([, value]) => value)) };
}

/**
 * The timeout is spread last, so it replaces a timeoutMs in the caller's options while the other
 * options are kept.
 */
const withSettingsTimeout = (opts?: CallOptions) => ({ ...opts, timeoutMs: SETTINGS_TIMEOUT_MS });
/** Lists name a clone "clone:ID". */
const cloneAddress = (cloneId: string) => path`/voice-call/clones/${cloneId.replace(/^clone:/, '')}`;

/**
 * `fileName` and `mime` override what recordingFile derives from the URI, each on its own. A
 * caller that sets one should make sure that it fits the other.
 */
type CloneSample = {
  source: 'record' | 'upload';
  lang: string;
  name?: string;
  fileName?: string;
  mime?: string;
};
type AvatarPhoto = { lang: string; name?: string; scene?: string; fileName?: string; mime?: string };

export const voiceCallCalls = {
  // Isn't wrapped in withExplanation, so callers get the request's own error here, unlike with the
  // list of voices.
  voiceCallConfig: (opts?: CallOptions) =>
    get('/voice-call/config', callConfig, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
  voiceCallVoices: (lang: string, opts?: CallOptions) =>
    withExplanation(get(withQuery('/voice-call/voices', { lang }), voices, withSettingsTimeout(opts))),
  setVoiceCallVoice: (voice: string) =>
    withExplanation(put('/voice-call/voice', { voice }, selection, withSettingsTimeout())),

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
          fields: withFilledFields({ source, lang }, { name }),
          timeoutMs: CLONE_UPLOAD_TIMEOUT_MS,
          parse: parseUploadWithErrorCode,
        },
      ),
      clonedVoice,
    );
  },
  // Accepts both "clone:42" from a list and a bare "42"; cloneAddress strips the prefix from the
  // start, so both lead to the same address.
  renameVoiceClone: (cloneId: string, name: string) =>
    withExplanation(patch(cloneAddress(cloneId), { name }, clonedVoice, withSettingsTimeout())),
  // The reader also takes null in place of a selection, so callers must be ready for a null
  // result.
  deleteVoiceClone: (cloneId: string) =>
    withExplanation(remove(cloneAddress(cloneId), orNull(selection), withSettingsTimeout())),

  videoAvatars: (lang: string, opts?: CallOptions) =>
    withExplanation(get(withQuery('/voice-call/avatars', { lang }), avatars, withSettingsTimeout(opts))),
  chooseVideoAvatar: (avatarId: string) =>
    withExplanation(put('/voice-call/avatar', { avatar: avatarId }, anything, withSettingsTimeout())),
  setVideoAvatarVoice: (avatarId: string, voice: string) =>
    withExplanation(
      put('/voice-call/avatar-voice', { avatar: avatarId, voice }, anything, withSettingsTimeout()),
    ),
  // Nothing is derived from the URI here: without `fileName` and `mime` the photo is sent as
  // "photo.jpg" with image/jpeg, so callers with another format have to pass both.
  async createVideoAvatar(uri: string, photo: AvatarPhoto) {
    await requireAiDataConsentForAction();
    const { lang, name, scene } = photo;
    return answerOf(
      uploadLocalFile(
        '/voice-call/avatars',
        { uri, name: photo.fileName || 'photo.jpg', mime: photo.mime || 'image/jpeg' },
        {
          fieldName: 'file',
          fields: withFilledFields({ lang }, { name, scene }),
          timeoutMs: AVATAR_UPLOAD_TIMEOUT_MS,
          parse: parseUploadWithErrorCode,
        },
      ),
      avatarReply,
    );
  },
  /** Generates a new background. `scene` describes it. */
  restageVideoAvatar: (avatarId: string, scene: string, lang: string) =>
    withExplanation(
      post(path`/voice-call/avatars/${avatarId}/background`, { scene: scene.trim(), lang }, avatarReply, {
        timeoutMs: BACKGROUND_TIMEOUT_MS,
      }),
    ),
  // The language goes into the query and the name into the body. The answer isn't read into an
  // avatar, so a caller that needs the new state has to load the list again.
  renameVideoAvatar: (avatarId: string, name: string, lang: string) =>
    withExplanation(
      patch(
        withQuery(path`/voice-call/avatars/${avatarId}`, { lang }),
        { name },
        anything,
        withSettingsTimeout(),
      ),
    ),
  deleteVideoAvatar: (avatarId: string) =>
    withExplanation(remove(path`/voice-call/avatars/${avatarId}`, anything, withSettingsTimeout())),
};
