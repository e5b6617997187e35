/*
 * Turns speech into text and manages the user's cloned voices. The methods that send a recording
 * or sample text first wait for the consent gate, then make the request and read its answer.
 * Recordings get their name and MIME type from recordingFile, and each upload names the service
 * whose table applies.
 */
import { path } from '@/api/request/callPaths';
import { answerOf, get, post, remove } from '@/api/request/calls';
import { requireAiDataConsentForAction } from '@/api/request/gates/aiDataGate';
import { uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { anything, id, list, member, number, otherwise, type Read, record, text } from '@/lib/readers';
import { recordingFile } from './recordingTypes';

const myVoice = record({ id }, { name: text, speed: number });
export type MyVoice = Read<typeof myVoice>;

/** `preview_audio` is the URL of a spoken sample. */
const preview = record({}, { preview_audio: text });

type VoicePreview = { text?: string; speed?: number; voiceKind?: string; voiceRef?: string };

export const speechCalls = {
  async transcribe(uri: string, language = 'zh-CN', takeId?: string): Promise<string> {
    // Must be awaited before uploadLocalFile is called, because that call starts the upload. If
    // the gate rejects, no recording is sent.
    await requireAiDataConsentForAction();
    // An empty or missing takeId spreads to nothing, so take_id is left out of the form.
    const upload = uploadLocalFile('/audio/transcribe', recordingFile(uri, 'recording', 'dictation'), {
      fieldName: 'audio',
      fields: { language, ...(takeId && { take_id: takeId }) },
    });
    return answerOf(upload, otherwise(member('text', text), ''));
  },
  getMyVoices: () => get('/me/voices', record({}, { voices: list(myVoice) })),
  async cloneMyVoice(uri: string, name?: string) {
    await requireAiDataConsentForAction();
    // The library table has no 3gp entry, so such a sample is sent as audio/m4a here but as
    // audio/3gpp in transcribe.
    const upload = uploadLocalFile('/me/voice/clone', recordingFile(uri, 'voice', 'library'), {
      fieldName: 'sample',
      fields: name ? { name } : {},
    });
    return answerOf(upload, preview);
  },
  // The parameter is renamed to sampleText because `text` is already the imported reader. Empty
  // text becomes undefined, not an empty string.
  async previewMyVoice({ text: sampleText, speed, voiceKind, voiceRef }: VoicePreview = {}) {
    await requireAiDataConsentForAction();
    const body = { text: sampleText || undefined, speed, voice_kind: voiceKind, voice_ref: voiceRef };
    return post('/me/voice/preview', body, preview);
  },
  deleteMyLibVoice: (voiceId: string) => remove(path`/me/voices/${voiceId}`, anything),
};
