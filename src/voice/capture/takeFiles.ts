/*
 * Turns recorded PCM into WAV files, and those files into text. `writeTakeWav` joins and stores
 * the chunks of one recording. `transcribeTake` sends a file, repeats the request once if it
 * fails, and reports the result as an outcome instead of an error. `transcribeTakes` does this for
 * several recordings one after the other and corrects their headers first.
 */
import { api } from '@/api/api';
import { fromBase64, toBase64 } from '@/lib/base64';
import { readFailure } from '@/lib/failure';
import { ignoreFailure } from '@/lib/faults';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import {
  cacheFolder,
  fileInfo,
  moveFile,
  readBase64,
  readStart,
  removeFile,
  writeBase64,
} from '@/platform/files/fileSystem';
import { KEPT_RECORDINGS } from '@/platform/files/pickedCopies';
import { PCM_RATE } from '@/platform/sound/pcmSamples';
import { captureException } from '@/platform/system/crashReports';
import { wakeInBackground } from '@/platform/system/wakeInBackground';
import { appendWords } from './takeRules';

const HEADER_BYTES = 44;
/** 0.4 seconds. Shorter recordings contain no word. */
const MIN_BYTES = 12_800;
const ATTEMPT_MS = 20_000;
const ATTEMPTS = 2;
const PAUSE_MS = 800;

/**
 * The total length is computed first, so one array is enough: chunks of 3 and 5 bytes go to the
 * positions 0 and 3 of an array of 8. An empty list gives an empty array.
 */
export const joinBytes = (chunks: readonly Uint8Array[]): Uint8Array => {
  const all = new Uint8Array(chunks.reduce((length, chunk) => length + chunk.length, 0));
  let at = 0;
  for (const chunk of chunks) {
    all.set(chunk, at);
    at += chunk.length;
  }
  return all;
};

/**
 * Puts a header before mono samples of 16 bits. `true` writes the numbers in little-endian order,
 * which WAV requires. For 32,000 bytes of sound, the length at position 4 is 32,036, because it
 * leaves out the first 8 bytes of the file, and the length at position 40 is 32,000.
 */
export function pcm16ToWav(pcm: Uint8Array, sampleRate: number): Uint8Array {
  const wav = new Uint8Array(HEADER_BYTES + pcm.length);
  const header = new DataView(wav.buffer);
  const writeText = (at: number, text: string) => {
    for (let index = 0; index < text.length; index += 1) wav[at + index] = text.charCodeAt(index);
  };
  writeText(0, 'RIFF');
  header.setUint32(4, 36 + pcm.length, true);
  writeText(8, 'WAVE');
  writeText(12, 'fmt ');
  header.setUint32(16, 16, true);
  header.setUint16(20, 1, true);
  header.setUint16(22, 1, true);
  header.setUint32(24, sampleRate, true);
  header.setUint32(28, sampleRate * 2, true);
  header.setUint16(32, 2, true);
  header.setUint16(34, 16, true);
  writeText(36, 'data');
  header.setUint32(40, pcm.length, true);
  wav.set(pcm, HEADER_BYTES);
  return wav;
}

export const newTakeUri = (folder = cacheFolder) => addressIn(folder, `voicetake_${Date.now()}.wav`);

/** Moves a recording out of the cache and returns its new URI; on a full phone, it stays where it is. */
export async function keepRecording(uri: string): Promise<string> {
  const keptUri = addressIn(KEPT_RECORDINGS, nameOf(uri));
  return moveFile(uri, keptUri).then(
    () => keptUri,
    () => uri,
  );
}

export const wavOf = (pcm: Uint8Array) => pcm16ToWav(pcm, PCM_RATE);

/** The header of an interrupted recording contains only the length of its first piece, so it is corrected here. */
async function repairWavLength(uri: string) {
  if (!uri.endsWith('.wav')) return;
  const info = await fileInfo(uri);
  const header = await readStart(uri, HEADER_BYTES);
  // A file that is missing or ends within its header is left as it is.
  if (!info.exists || header.length < HEADER_BYTES) return;
  // The bytes may be a view into a larger buffer, so the offset is needed.
  const statedLength = new DataView(header.buffer, header.byteOffset).getUint32(40, true);
  // Only a wrong length is worth reading the whole file. If the header says 32,000 and the file
  // has 96,044 bytes, it is rewritten with 96,000.
  if (statedLength + HEADER_BYTES === info.size) return;
  const pcm = fromBase64(await readBase64(uri)).subarray(HEADER_BYTES);
  await writeBase64(uri, toBase64(wavOf(pcm)));
}

/**
 * Resolves to null for a recording that is too short, and also after a failed write, which is
 * reported but not thrown.
 */
export async function writeTakeWav(chunks: readonly Uint8Array[]): Promise<string | null> {
  const pcm = joinBytes(chunks);
  if (pcm.length < MIN_BYTES) return null;
  const file = newTakeUri();
  try {
    await writeBase64(file, toBase64(wavOf(pcm)));
    return file;
  } catch (error) {
    captureException(error);
    return null;
  }
}

/** `failed`: the server didn't answer. `refused`: the server answered with an error. */
export type TakeOutcome = 'ok' | 'silent' | 'failed' | 'refused';
const canBeRetried = (outcome?: TakeOutcome) => outcome === 'failed' || outcome === 'refused';
type Transcription = { text: string; outcome: TakeOutcome };

/**
 * Whichever settles first decides. The request itself isn't aborted; its late answer is ignored.
 * Both clocks may call `end`, which does no harm because a promise settles only once.
 */
function withTimeLimit<T>(answer: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    const end = () => reject(new Error('transcribe timeout'));
    timer = setTimeout(end, ATTEMPT_MS);
    wakeInBackground(ATTEMPT_MS, end);
  });
  return Promise.race([answer, limit]).finally(() => clearTimeout(timer));
}

/**
 * Never rejects: `outcome` tells what happened. Timers stand still in the background, so `wakeInBackground`
 * ends stuck requests there.
 */
async function requestTranscript(uri: string, language: string, takeId?: string): Promise<Transcription> {
  // In the worst case this takes two limits and one pause, about 40.8 seconds. An empty answer is
  // no failure, so it isn't requested again.
  for (let attempt = 1; ; attempt += 1) {
    try {
      const text = (await withTimeLimit(api.transcribe(uri, language, takeId))).trim();
      return { text, outcome: text ? 'ok' : 'silent' };
    } catch (failure) {
      // The last attempt alone decides: a refusal followed by a lost connection counts as
      // `failed`.
      if (attempt === ATTEMPTS)
        return { text: '', outcome: readFailure(failure).status ? 'refused' : 'failed' };
      await new Promise<void>((resolve) => {
        setTimeout(resolve, PAUSE_MS);
        wakeInBackground(PAUSE_MS, resolve);
      });
    }
  }
}

/** Deletes the file, unless another attempt may find words in it. */
export async function transcribeTake(
  uri: string,
  language: string,
  takeId?: string,
): Promise<Transcription & { uri: string | null }> {
  const transcript = await requestTranscript(uri, language, takeId);
  if (canBeRetried(transcript.outcome)) return { ...transcript, uri };
  // The text is already there, so a file that can't be deleted must not turn it into an error.
  await removeFile(uri).catch(() => {});
  return { ...transcript, uri: null };
}

export type TakesTranscript = {
  words: string;
  /** The recordings whose text is part of `words`, or that hold no words. */
  finishedUris: readonly string[];
  isRefused: boolean;
};

/** Transcribes recordings in order, until one fails. */
export async function transcribeTakes(uris: readonly string[], language: string): Promise<TakesTranscript> {
  let words = '';
  for (const [place, uri] of uris.entries()) {
    // If the correction fails, the recording is still sent as it is.
    await repairWavLength(uri).catch(ignoreFailure);
    const { text, outcome } = await transcribeTake(uri, language);
    // The finished recordings are a gapless start of the list. If the third of four fails, `place`
    // is 2 and the first two are returned with their words.
    if (canBeRetried(outcome))
      return { words, finishedUris: uris.slice(0, place), isRefused: outcome === 'refused' };
    // Without this check, a silent recording would add a space to the end of the words.
    if (text) words = appendWords(words, text);
  }
  return { words, finishedUris: uris, isRefused: false };
}
