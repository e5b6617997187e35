/*
 * Writes chats that hold the results of routines, and one chat in which routines are created.
 * Result chats take title, text and age from the seeded results, so they agree with the routines'
 * own data.
 */
import { HANDOFF } from '../../cloud-browser/handoffStep';
import { HOUR } from '../../core/time';
import { resultId, SEEDED_RESULTS, SEEDED_ROUTINES } from '../../routines/seedIds';
import type { Message } from '../state';
import { type StartChat, stepId } from './chatWriter';
import { SEEDED_CHATS } from './seedIds';

const DELETED_ROUTINE = 'd0000000-0000-4000-8000-000000000099';

export function writeRoutineChats(chat: StartChat) {
  // `name` is looked up in both the results and the routines, so it must be a key of both.
  const result = (name: keyof typeof SEEDED_RESULTS, id: string, steps: Message['tool_results'] = []) => {
    const { runId, title, text, hoursAgo } = SEEDED_RESULTS[name];
    const task = { task_id: SEEDED_ROUTINES[name], title };
    // Chat and message carry the same task, but only the message names the run. The message's id
    // is derived from that run as well.
    chat(id, title, hoursAgo * HOUR, { routine: task }).replies(text, {
      id: resultId(runId),
      tool_results: steps,
      metadata: { scheduled_task: { ...task, run_id: runId } },
    });
  };
  result('news', SEEDED_CHATS.routine);
  result('rent', SEEDED_CHATS.needyRoutine);
  // The handoff is spread last, so its fields win over the ones written here.
  result('tickets', SEEDED_CHATS.ticketsRoutine, [
    { id: stepId(), name: 'browser', status: 'completed', text_offset: 0, ...HANDOFF },
  ]);

  const plans = chat(SEEDED_CHATS.plans, 'Plans for every day', 80 * HOUR);
  const make = (title: string, id: string) => {
    // The title itself stands in brackets here, and in others in the output below.
    plans.asks(`Create a scheduled task: every 【weekday】, do 【${title}】`);
    plans.replies('I set that up.', {
      tool_results: [
        {
          id: stepId(),
          name: 'scheduled_tasks',
          status: 'completed',
          text_offset: 0,
          input: { action: 'create', title },
          output: `Created 「${title}」 (id=${id}).`,
        },
      ],
    });
  };
  make('Time to stretch', SEEDED_ROUTINES.stretch);
  // This id stands only in the text of the step's output.
  make('Count the gulls', DELETED_ROUTINE);
  for (const question of ['Which stretch is best?', 'How long?', 'And the neck?']) {
    plans.asks(question);
    plans.replies('Slowly, and never against pain.');
  }
}
