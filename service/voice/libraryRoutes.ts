/*
 * Lets an account list, clone, preview and delete its voices for reading aloud. Each clone is one
 * entry in the shared `library` array, which ties an account to a recording kept by `files`.
 * Cloning and previewing answer with the address of the recording, and the audio route at that
 * address finds the entry again by file name alone.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { sendFile } from '../files/sendFile';
import { uploadedFiles } from '../files/uploads';

/**
 * Clone and preview both hold their answer back this long, so a client sees a request that takes
 * time.
 */
const WORK_MS = 3000;

/** Voices cloned from recordings, for reading aloud. Each is listed with its recording. */
export function voiceLibraryRoutes({ state: { voices: state }, files, origins }: Service) {
  const routes = new Hono<ApiEnv>();
  const ownedBy = (accountId: string) => state.library.filter((one) => one.accountId === accountId);
  // Another account's voice gives the same 404 as an unknown id, because the search covers only
  // the caller's own entries.
  const find = (accountId: string, id: string) =>
    ownedBy(accountId).find((one) => one.id === id) ?? refuse(404, 'Voice not found');
  const previewOf = (file: string) => ({
    preview_audio: `${origins.international}/api/me/voice/audio/${file}`,
  });

  routes.get('/me/voices', (c) =>
    c.json({ voices: ownedBy(signedIn(c).id).map(({ id, name }) => ({ id, name, speed: 1 })) }),
  );

  routes.post('/me/voice/clone', async (c) => {
    const { id: accountId } = mayUseAi(c);
    const { files: sent, text } = await uploadedFiles(c, 'sample');
    const [sample] = sent;
    if (!sample) return refuse(400, 'A sample is missing');
    const file = await files.addRecording(sample.name, Buffer.from(await sample.arrayBuffer()));
    await pause(WORK_MS);
    // The entry is added after the wait, so the list doesn't show a voice that is still being
    // made.
    state.library.push({ id: randomUUID(), accountId, name: text('name') || 'My voice', file });
    return c.json(previewOf(file));
  });

  routes.post('/me/voice/preview', async (c) => {
    const voice = find(mayUseAi(c).id, textOf((await readBody(c)).voice_ref));
    await pause(WORK_MS);
    return c.json(previewOf(voice.file));
  });

  // Without sign-in: the file's name can't be guessed.
  routes.get('/me/voice/audio/:file', (c) => {
    const voice = state.library.find(({ file }) => file === c.req.param('file'));
    return voice ? sendFile(c, files.recording(voice.file)) : refuse(404, 'Voice not found');
  });

  routes.delete('/me/voices/:id', (c) => {
    const voice = find(signedIn(c).id, c.req.param('id'));
    // `find` returned the entry itself, so comparing by identity removes just that one. From then
    // on the audio route answers 404 for its file.
    state.library = state.library.filter((one) => one !== voice);
    files.deleteFile(files.recording(voice.file));
    return c.json({ success: true });
  });
  return routes;
}
