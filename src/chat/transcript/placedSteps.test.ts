import type { ToolRow } from '@/conversations/reply/toolRows';
import { getToolDisplayStatus } from '@/render/steps/rows/toolRows';
import { placedSteps } from './placedSteps';

const step = (id: string, name: string, status: string): ToolRow => ({
  id,
  name,
  status: 'completed',
  output: { status },
});
const HANDOFF = step('1', 'computer_use', 'waiting_user');

test.each<[string, ToolRow[], boolean, string]>([
  ['if no computer step follows it', [HANDOFF, step('2', 'read_file', '')], false, 'waiting'],
  ['until the computer is used again', [HANDOFF, step('2', 'browser', 'ready')], false, 'completed'],
  ['until the user has written', [HANDOFF], true, 'completed'],
  [
    'despite a later message, if it waits for an owner',
    [step('1', 'my_bots', 'waiting_for_owner')],
    true,
    'waiting',
  ],
])('a step waits for the user %s', (_, tools, isAnswered, status) => {
  const { rows } = placedSteps({ id: 'r', role: 'assistant', tools }, false, isAnswered);
  expect(rows.map(getToolDisplayStatus)[0]).toBe(status);
});
