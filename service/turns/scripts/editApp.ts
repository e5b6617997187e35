import { changeApp } from '../../apps/records';
import type { Script } from './scene';

/** An app that its owner wants to have changed: it gets another heading and colour. */
export const editApp: Script = async ({ say, turn, prompt, service }) => {
  const [, id] = /<qelapp>.*?"id":"([^"]+)"/s.exec(prompt) ?? [];
  const app = service.state.apps.apps.find(
    (one) => one.id === id && one.accountId === turn.conversation.ownerId,
  );
  if (!app) return say('I can’t find that app.');
  await say('I am changing the app.\n\n', 1000);
  changeApp(app, 'Before the last wish');
  service.changed();
  await say('It has a new heading and another colour now.');
};
