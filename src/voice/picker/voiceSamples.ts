/*
 * Plays one voice sample at a time and publishes its state in a store: loading, then playing, then
 * null at the end or an error. Each start first goes through `end`, which clears what the sample
 * before it left behind. The timer, the player and the watchers are shared by all samples, so
 * after each wait and in each callback a sample checks that it is still the current one.
 */
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { getUiLanguage } from '@/i18n/translation';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createStore } from '@/lib/store';
import { ManagedAudioPlayer, preparePlayback } from '@/platform/sound/audioPlayer';
import { onMicrophoneUse, voiceCallInProgress } from '@/platform/sound/callInProgress';
import { onHeadphonesGone } from '@/platform/sound/headphones';
import { onAppLeft } from '@/platform/system/appLeft';
import { isCloneVoice } from '../voices/voiceList';
import { voiceSampleUrl } from '../voices/voiceSampleUrl';

/** `key` is the id of the voice. */
export type SampleState = { key: string; status: 'loading' | 'playing' | 'error' };

const UPDATE_MS = 250;
const LOAD_TIMEOUT_MS = 15_000;
const MAX_PLAY_MS = 30_000;

export function createVoiceSamples() {
  const state = createStore<SampleState | null>(null);
  let player: ManagedAudioPlayer | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let stopWatching = () => {};
  /** Grows with each start and end, so that late events of earlier samples are ignored. */
  let generation = 0;

  // The count goes up before the cleanup, so an event that the release sets off already counts as
  // late. The new state is set last, when the old player is gone.
  function end(next: SampleState | null) {
    generation += 1;
    clearTimeout(timer);
    stopWatching();
    player?.release();
    player = null;
    state.set(next);
  }

  async function playSample(voice: string) {
    end(null);
    if (voiceCallInProgress()) return;
    // Read after `end(null)`, which raises the count. Read before it, the sample would look
    // replaced from the start.
    const sampleGeneration = generation;
    const fail = () => {
      if (sampleGeneration === generation) end({ key: voice, status: 'error' });
    };
    state.set({ key: voice, status: 'loading' });
    // Starts before the waits below, so the 15 seconds also cover the token and the audio setup.
    timer = setTimeout(fail, LOAD_TIMEOUT_MS);
    const stop = () => end(null);
    stopWatching = combineUnsubscribes(onAppLeft(stop), onMicrophoneUse(stop), onHeadphonesGone(stop));

    // The URL of a clone's sample contains the access token.
    if (isCloneVoice(voice)) await ensureValidAccessToken();
    // The wait may have outlasted this sample: a stop, a timeout or another choice has then
    // cleaned up already, and a player made now would play although the sample has ended.
    if (sampleGeneration !== generation) return;
    await preparePlayback();
    if (sampleGeneration !== generation) return;

    try {
      const newPlayer = new ManagedAudioPlayer({ uri: voiceSampleUrl(voice, getUiLanguage()) }, UPDATE_MS);
      // Stored before the listener and `play`, so that `end` can release the player even if one of
      // them throws.
      player = newPlayer;
      newPlayer.onStatusUpdate(({ failed, didJustFinish, playing }) => {
        if (sampleGeneration !== generation) return;
        if (failed) return fail();
        if (didJustFinish) return end(null);
        // Updates go on while the sound plays. Only the first one with `playing` gets past this
        // line; otherwise each update would start the 30 seconds anew.
        if (!playing || state.get()?.status === 'playing') return;
        clearTimeout(timer);
        timer = setTimeout(() => end(null), MAX_PLAY_MS);
        state.set({ key: voice, status: 'playing' });
      });
      newPlayer.play();
    } catch {
      fail();
    }
  }

  return { state, playSample, stopSample: () => end(null) };
}
