/*
 * Serves the voices for calls: the list of presets and clones, the choice, the samples, and the
 * upload, renaming and deletion of clones. The choice is stored per account in `state.chosen`,
 * clones in `state.clones`. No timer follows a clone's training: its status is worked out from the
 * clock when it is read, and `chosenBy` selects newly ready clones when a request asks for the
 * current choice. Reading the list can therefore change the state.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { signedIn, signedInForMedia } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { sendFile } from '../files/sendFile';
import { uploadedFiles } from '../files/uploads';
import { PRESET_VOICES, VOICE_GROUPS, wordsIn } from './presetVoices';
import { readRecording, toneFile } from './recordings';
import type { Clone } from './state';

const TRAINING_MS = 6000;
/**
 * Counts clones that are in training or have failed, too.
 */
const CLONE_LIMIT = 3;
const LONGEST_NAME = 20;
/**
 * Marks a clone's id wherever clients or `state.chosen` hold it, which keeps it apart from preset
 * ids. `Clone.id` itself is stored without it.
 */
const CLONE = 'clone:';

/**
 * The time is tested first, so a clone that is going to fail still reads 'training' until
 * `readyAt`.
 */
const statusOf = ({ fails, readyAt }: Clone) =>
  Date.now() < readyAt ? 'training' : fails ? 'failed' : 'ready';

const recordOf = (clone: Clone) => {
  const status = statusOf(clone);
  const error = status === 'failed' && 'Several people talk in this recording';
  // Spreading `false` adds nothing, so `error` is present only for a failed clone.
  return { id: CLONE + clone.id, name: clone.name, status, ...(error && { error }) };
};

export function voiceListRoutes({ state: { voices: state }, state: all, files, calls }: Service) {
  const routes = new Hono<ApiEnv>();

  const clonesOf = (accountId: string) => state.clones.filter((one) => one.accountId === accountId);
  // Removes the old choice before adding the new one, which keeps at most one per account. With
  // null it only removes.
  const choose = (accountId: string, voice: string | null) => {
    state.chosen = state.chosen.filter((one) => one.accountId !== accountId);
    if (voice) state.chosen.push({ accountId, voice });
  };
  /** A new clone is chosen as soon as it is ready. */
  function chosenBy(accountId: string): string | null {
    for (const clone of clonesOf(accountId)) {
      // `wasChosen` makes the automatic choice happen once; without it, each read would undo a
      // later choice by the user. If two clones became ready since the last read, the later one in
      // the list wins.
      if (clone.wasChosen || statusOf(clone) !== 'ready') continue;
      clone.wasChosen = true;
      choose(accountId, CLONE + clone.id);
    }
    return state.chosen.find((one) => one.accountId === accountId)?.voice ?? null;
  }
  const findClone = (accountId: string, id: string) =>
    clonesOf(accountId).find((one) => one.id === id) ??
    refuse(404, { code: 'voice_not_found', message: '没有找到这个声音 / Voice not found' });

  routes.get('/voice-call/voices', (c) => {
    const { id } = signedIn(c);
    // `lang` is the language of calls, which support fewer languages than the app.
    const lang = c.req.header('X-Language') ?? c.req.query('lang');
    return c.json({
      enabled: calls.hasVoices,
      default_voice: PRESET_VOICES[0]?.id,
      selected: chosenBy(id),
      groups: VOICE_GROUPS.map((group) => ({ id: group.id, name: wordsIn(lang, group.name) })),
      voices: PRESET_VOICES.map(({ id: voice, name, desc, group }) => ({
        id: voice,
        name: wordsIn(lang, name),
        desc: wordsIn(lang, desc),
        group,
      })),
      clones: clonesOf(id).map(recordOf),
      clone_limit: CLONE_LIMIT,
    });
  });

  routes.put('/voice-call/voice', async (c) => {
    const { id } = signedIn(c);
    const voice = textOf((await readBody(c)).voice);
    // `findClone` is called only for its refusal: an id that isn't among the caller's clones ends
    // the request before the choice changes.
    if (voice.startsWith(CLONE)) findClone(id, voice.slice(CLONE.length));
    else if (!PRESET_VOICES.some((one) => one.id === voice)) refuse(404, { code: 'voice_not_found' });
    choose(id, voice);
    return c.json({ selected: voice });
  });

  routes.get('/voice-call/sample', (c) => {
    const voice = c.req.query('voice') ?? '';
    if (voice.startsWith(CLONE)) {
      // Only a clone's recording needs an account here, because it is looked up among the caller's
      // clones. A preset's tone is generated from its pitch.
      const clone = findClone(signedInForMedia(all, c).id, voice.slice(CLONE.length));
      return sendFile(c, files.recording(clone.file), clone.file);
    }
    const preset = PRESET_VOICES.find((one) => one.id === voice) ?? refuse(404, { code: 'voice_not_found' });
    return c.body(toneFile(preset.pitch), 200, { 'Content-Type': 'audio/wav' });
  });

  routes.post('/voice-call/clones', async (c) => {
    const { id: accountId } = mayUseAi(c);
    const { files: sent, text } = await uploadedFiles(c, 'file');
    const [file] = sent;
    if (!file) return refuse(400, { code: 'bad_audio' });
    // Comes before `readRecording`, so a full list is reported whatever the recording is like.
    if (clonesOf(accountId).length >= CLONE_LIMIT) {
      refuse(409, { code: 'clone_limit', message: '声音已经满了 / You have as many voices as you can keep' });
    }
    const sound = await readRecording(file);
    const name = text('name').slice(0, LONGEST_NAME);
    // Properties are evaluated in order, so the six seconds of training start once the recording
    // is stored. The name 'fail' yields a clone that ends as 'failed'.
    const clone: Clone = {
      id: randomUUID(),
      accountId,
      name:
        name ||
        wordsIn(text('lang'), {
          en: 'My voice',
          zh: '我的声音',
          tw: '我的聲音',
          ja: '自分の声',
          ko: '내 목소리',
          es: 'Mi voz',
          pt: 'Minha voz',
          id: 'Suara saya',
          vi: 'Giọng của tôi',
        }),
      file: await files.addRecording(file.name, sound),
      readyAt: Date.now() + TRAINING_MS,
      fails: name === 'fail',
      wasChosen: false,
    };
    state.clones.push(clone);
    // The new clone is still training and can't be selected yet, but an earlier one that has
    // become ready can.
    return c.json({ clone: recordOf(clone), selected: chosenBy(accountId) });
  });

  routes.patch('/voice-call/clones/:id', async (c) => {
    const clone = findClone(signedIn(c).id, c.req.param('id'));
    // Trimmed before the test, so a name of spaces counts as empty. Longer names are cut to 20
    // characters, not refused.
    const name = textOf((await readBody(c)).name).trim();
    if (!name) refuse(400, { code: 'name', message: '名字是空的 / Name is empty' });
    clone.name = name.slice(0, LONGEST_NAME);
    return c.json({ clone: recordOf(clone) });
  });

  routes.delete('/voice-call/clones/:id', (c) => {
    const { id: accountId } = signedIn(c);
    const clone = findClone(accountId, c.req.param('id'));
    // The clone leaves the list before `chosenBy` runs; otherwise a clone that had just become
    // ready would be selected while being deleted.
    state.clones = state.clones.filter((one) => one !== clone);
    if (chosenBy(accountId) === CLONE + clone.id) choose(accountId, null);
    files.deleteFile(files.recording(clone.file));
    return c.json({ selected: chosenBy(accountId) });
  });

  return routes;
}
