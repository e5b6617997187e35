/*
 * Makes scripts that each start one build job and put its tag into the reply. `build` takes the
 * opening sentence and the order, and returns the script; the job starts only when that script
 * runs, after the opening.
 */
import { APP_WITH_ICON } from '../../apps/state';
import { buildTag } from '../../builds/builds';
import type { Script } from './scene';

/**
 * Read off the second parameter of `builds.start`, so it follows changes there.
 */
type Order = Parameters<Parameters<Script>[0]['service']['builds']['start']>[1];

/** Starts a job and shows its card. The reply ends before the job does. */
const build =
  (opening: string, order: Order): Script =>
  async ({ say, turn, service }) => {
    await say(`${opening}\n\n`);
    await say(buildTag(service.builds.start(turn.conversation, order)), 1000);
  };

export const buildFile = build('I am writing the report.', { kind: 'file', title: 'Harbour report' });
export const buildVideo = build('I am cutting the video.', {
  kind: 'file',
  title: 'Waves',
  fileName: 'clip.mp4',
});
export const buildSong = build('I am recording the song.', {
  kind: 'file',
  title: 'Harbour song',
  fileName: 'voice.mp3',
});
export const buildApp = build('I am building the app.', { kind: 'app', title: 'Tides today' });
/**
 * `appId` points to an existing app, unlike the order above.
 */
export const buildChange = build('I am changing the app.', {
  kind: 'app',
  title: 'Tide table',
  appId: APP_WITH_ICON,
});
export const buildFail = build('I try to write it.', { kind: 'file', title: 'Empty report', fails: true });
