/*
 * Wakes the owner's browser and gives it the same recording session that goes to standAlone, so
 * that both carry one id.
 */
import { randomUUID } from 'node:crypto';
import { standAlone } from './botTurns';
import type { Script } from './scene';

export const teach: Script = async (scene) => {
  const { say, turn, service } = scene;
  const session = { id: randomUUID(), status: 'recording' };
  const browser = service.browsers.of(turn.conversation.ownerId);
  browser.wake();
  browser.setTeach(session);
  standAlone(scene, { browser_teach: session }, 'A task is being recorded.');
  await say('Show me once how it is done.');
};
