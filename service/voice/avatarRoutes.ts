/*
 * Serves the avatars of video calls: presets that all accounts share, and photos that belong to
 * one account. The handlers work on the same voices state, which holds the photos, each account's
 * chosen avatar and the voices given to presets. Photo ids carry a prefix towards the client and
 * presets don't, so one id field can name either. No job runs in the background: making a photo or
 * a scene only stores an end time, and photoRecord compares it with the clock at each request, so
 * a client has to ask again to see progress.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { signedIn, signedInForMedia } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { uploadedFiles } from '../files/uploads';
import { drawFace, drawPhoto } from './drawFace';
import { PRESET_AVATARS } from './presetAvatars';
import { PRESET_VOICES, wordsIn } from './presetVoices';
import type { PhotoAvatar } from './state';

const MAKING_MS = 8000;
const PHOTO_LIMIT = 3;
const LONGEST_NAME = 20;
const PHOTO = 'photo:';

/** Avatars for video calls. A photo's progress follows from the clock; some scenes fail. */
export function avatarRoutes({ state: all, files }: Service) {
  const routes = new Hono<ApiEnv>();
  const { voices: state } = all;

  const photosOf = (accountId: string) => state.avatars.filter((one) => one.accountId === accountId);
  // Expects the id with its prefix and searches only the account's own photos, so another
  // account's photo gives the same 404 as an unknown one. Callers use the result at once and rely
  // on refuse not returning.
  const findPhoto = (accountId: string, id: string) =>
    photosOf(accountId).find((one) => PHOTO + one.id === id) ?? refuse(404, 'Avatar not found');
  // Preset voices go by their bare id, cloned ones by "clone:" and their id. If neither matches,
  // as with the empty voice of a new photo, the name is undefined and drops out of the JSON.
  const voiceName = (voice: string, lang?: string) => {
    const preset = PRESET_VOICES.find(({ id }) => id === voice);
    return preset ? wordsIn(lang, preset.name) : state.clones.find(({ id }) => `clone:${id}` === voice)?.name;
  };

  // A new photo is "processing" for 8 seconds. One that gets a new scene later stays "ready" with
  // the stage "background" meanwhile, and only then can turn to "failed" or carry a notice.
  const photoRecord = (photo: PhotoAvatar, lang?: string) => {
    const isMaking = Date.now() < photo.madeAt;
    const isStaging = Date.now() < photo.sceneAt;
    // Also ends up in the version: a photo made with a scene goes from "2false" to "2true" when
    // its time is up, though nothing is written at that moment.
    const isDone = !isMaking && !isStaging;
    return {
      id: PHOTO + photo.id,
      kind: 'photo',
      name: photo.name,
      status: isMaking ? 'processing' : isDone && photo.scene === 'fail' ? 'failed' : 'ready',
      ...(isStaging && { stage: 'background' }),
      ...(isDone && photo.scene === 'fail' && { error: 'No face could be found in this photo' }),
      ...(isDone && photo.scene === 'notice' && { notice: 'The background came out darker than asked for' }),
      voice: photo.voice,
      voice_name: voiceName(photo.voice, lang),
      scene: photo.scene,
      version: `${photo.version}${isDone}`,
    };
  };
  const presetRecords = (accountId: string, lang?: string) =>
    PRESET_AVATARS.map(({ id, name, desc, voice: ownVoice }) => {
      // Stays empty when the account has chosen none; only voice_name then falls back to the
      // preset's own voice.
      const voice =
        state.avatarVoices.find((one) => one.accountId === accountId && one.avatar === id)?.voice ?? '';
      return {
        id,
        kind: 'preset',
        name: wordsIn(lang, name),
        desc: wordsIn(lang, desc),
        status: 'ready',
        voice,
        default_voice: ownVoice,
        voice_name: voiceName(voice || ownVoice, lang),
      };
    });
  // An empty scene takes the background away at once, since sceneAt becomes 0. The version rises
  // in either case, because the picture changes.
  const stage = (photo: PhotoAvatar, scene: string) => {
    photo.scene = scene;
    photo.sceneAt = scene ? Date.now() + MAKING_MS : 0;
    photo.version += 1;
  };

  routes.get('/voice-call/avatars', (c) => {
    const { id } = signedIn(c);
    // Calls support few languages, but names are translated into all.
    const lang = c.req.header('X-Language') ?? c.req.query('lang');
    const [presets, photos] = [presetRecords(id, lang), photosOf(id).map((one) => photoRecord(one, lang))];
    const chosen = state.chosenAvatars.find((one) => one.accountId === id)?.avatar;
    // The choice may name a photo that has since been deleted, as deleting leaves the choice in
    // place. The first preset then counts as selected.
    const selected = [...presets, ...photos].find((one) => one.id === chosen) ?? presets[0];
    return c.json({ selected: selected?.id, presets, photos, photo_limit: PHOTO_LIMIT });
  });

  routes.put('/voice-call/avatar', async (c) => {
    const { id } = signedIn(c);
    const avatar = textOf((await readBody(c)).avatar);
    // Called only for its 404: an id that is neither a preset nor an own photo must not be stored.
    if (!PRESET_AVATARS.some((one) => one.id === avatar)) findPhoto(id, avatar);
    // Removing the old entry before adding the new one keeps one choice per account.
    state.chosenAvatars = state.chosenAvatars.filter((one) => one.accountId !== id);
    state.chosenAvatars.push({ accountId: id, avatar });
    return c.json({ selected: avatar });
  });

  routes.put('/voice-call/avatar-voice', async (c) => {
    const { id } = signedIn(c);
    const body = await readBody(c);
    const [avatar, voice] = [textOf(body.avatar), textOf(body.voice)];
    // Presets are shared, so an account's voice for one is kept in a separate list; a photo has
    // one owner and holds its voice itself.
    if (PRESET_AVATARS.some((one) => one.id === avatar)) {
      state.avatarVoices = state.avatarVoices.filter((one) => one.accountId !== id || one.avatar !== avatar);
      state.avatarVoices.push({ accountId: id, avatar, voice });
    } else findPhoto(id, avatar).voice = voice;
    return c.json({ success: true });
  });

  routes.get('/voice-call/avatar-image', async (c) => {
    const { id = '', size } = c.req.query();
    const preset = PRESET_AVATARS.find((one) => one.id === id);
    // Preset pictures need no sign-in. A photo does, and must belong to the account that asks.
    const photo = preset ? null : findPhoto(signedInForMedia(all, c).id, id);
    // While a scene is still being made, the photo is drawn without it.
    const picture = preset
      ? await drawFace(preset.face, size)
      : photo &&
        (await drawPhoto(files.recording(photo.file), Date.now() < photo.sceneAt ? '' : photo.scene, size));
    return c.body(new Uint8Array(picture ?? []), 200, {
      'Content-Type': 'image/jpeg',
      'Cache-Control': 'private, max-age=300',
    });
  });

  routes.post('/voice-call/avatars', async (c) => {
    const { id: accountId } = mayUseAi(c);
    const { files: sent, text } = await uploadedFiles(c, 'file');
    const [picture] = sent;
    if (!picture) return refuse(400, 'A photo is missing');
    // Checked before addRecording, so a refused photo leaves no file behind.
    if (photosOf(accountId).length >= PHOTO_LIMIT) {
      refuse(409, {
        code: 'photo_limit',
        message: '形象已经满了 / You have as many avatars as you can keep',
      });
    }
    const photo: PhotoAvatar = {
      id: randomUUID(),
      accountId,
      name:
        text('name') ||
        wordsIn(text('lang'), {
          en: 'Me',
          zh: '我',
          tw: '我',
          ja: '自分',
          ko: '나',
          es: 'Yo',
          pt: 'Eu',
          id: 'Saya',
          vi: 'Tôi',
        }),
      file: await files.addRecording(picture.name, Buffer.from(await picture.arrayBuffer())),
      scene: '',
      madeAt: Date.now() + MAKING_MS,
      sceneAt: 0,
      voice: '',
      version: 1,
    };
    // Raises the version to 2 and sets the scene's end time, before the photo joins the list and
    // its record is sent.
    if (text('scene')) stage(photo, text('scene'));
    state.avatars.push(photo);
    return c.json({ avatar: photoRecord(photo, text('lang')) });
  });

  routes.post('/voice-call/avatars/:id/background', async (c) => {
    const photo = findPhoto(mayUseAi(c).id, c.req.param('id'));
    const body = await readBody(c);
    stage(photo, textOf(body.scene).trim());
    return c.json({ avatar: photoRecord(photo, textOf(body.lang)) });
  });

  routes.patch('/voice-call/avatars/:id', async (c) => {
    const photo = findPhoto(signedIn(c).id, c.req.param('id'));
    const name = textOf((await readBody(c)).name).trim();
    if (!name || name === 'fail') {
      refuse(400, { code: 'name', message: '不能用这个名字 / This name can’t be used' });
    }
    // Counts UTF-16 units, so an emoji can use up two or more of the 20.
    photo.name = name.slice(0, LONGEST_NAME);
    return c.json({ success: true });
  });

  routes.delete('/voice-call/avatars/:id', (c) => {
    const photo = findPhoto(signedIn(c).id, c.req.param('id'));
    // The entry goes first, so the list doesn't name a file that is being deleted.
    state.avatars = state.avatars.filter((one) => one !== photo);
    files.deleteFile(files.recording(photo.file));
    return c.json({ success: true });
  });

  return routes;
}
