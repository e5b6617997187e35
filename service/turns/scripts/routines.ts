import { Refusal } from '../../core/http';
import type { Script } from './scene';

/** How the app's own request for a routine begins, in its languages. */
export const ROUTINE_REQUEST =
  /^\s*(Create a scheduled task: every|我要创建一个定时任务，每|我要建立一個定時任務，每)/;

/** Makes the routine that was asked for: every day at nine, whatever stands in the request. */
export const routine: Script = async ({ say, step, pause, prompt, service, turn }) => {
  const [, task = 'Demo routine'] = [...prompt.matchAll(/【([^【】]*)】/g)].map(([, inside]) => inside);
  await say('I set that up.\n\n');
  const saving = step('scheduled_tasks', { action: 'create', title: task });
  await pause(800);
  try {
    const { id } = service.routines.create(turn.conversation.ownerId, {
      title: task,
      prompt,
      schedule: { kind: 'recurring', every: 'day', interval: 1, time: '09:00' },
    });
    service.changed();
    saving.end(`Created 「${task}」 (id=${id}).`);
    await say('It runs every day at nine.');
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    saving.end(String(error.detail), 'error');
    await say('There are too many routines already.');
  }
};
