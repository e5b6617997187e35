import type { ToolRow } from '@/conversations/reply/toolRows';
import { firstRoutineSlot, routineChatTemplate, routineSlotParts } from './chatTemplate';
import { replyRoutines, savedRoutineIds } from './savedRoutines';

const ID = 'd0000000-0000-4000-8000-00000000000a';
const step = (given: Partial<ToolRow>): ToolRow => ({
  id: 'call_1',
  name: 'scheduled_tasks',
  status: 'completed',
  input: { action: 'create' },
  output: `Created (id=${ID}).`,
  ...given,
});
const called = (action: string) => ({
  name: 'call_qel_tool',
  input: { name: 'scheduled_tasks', arguments: JSON.stringify({ action }) },
});

test.each<[string, Partial<ToolRow>, string[]]>([
  ['made', {}, [ID]],
  ['made through another tool', called('CREATE'), [ID]],
  ['by another name', { name: 'x', public_name: 'qel__scheduled_tasks' }, [ID]],
  ['in capital letters, without an action', { input: '{}', output: `ID = ${ID.toUpperCase()}` }, [ID]],
  ['as a record', { output: { text: `id=${ID} id=${ID}` } }, [ID]],
  ['deleted', called('delete'), []],
  ['of another kind', { output: `taskid=${ID} task_id=${ID}` }, []],
  ['still running', { status: 'running' }, []],
  ['failed', { status: 'error' }, []],
  ['by another tool', { name: 'web_search' }, []],
])('a routine %s', (_, given, ids) => {
  expect(savedRoutineIds([step(given)])).toEqual(ids);
});

const leftOut = { input: undefined, output: '', detailsDeferred: true, detailsOmitted: true };

test('what was seen of a step stays known; without it the details are asked for', () => {
  const before = step({ ...leftOut, id: 'call_seen' });
  expect(replyRoutines([before])).toEqual({ ids: '', lacksDetails: true });
  expect(replyRoutines([step({ id: 'call_seen' })])).toEqual({ ids: ID, lacksDetails: false });
  expect(replyRoutines([{ ...before }])).toEqual({ ids: ID, lacksDetails: false });
});

test('a step without an id of its own tells nothing about those of other chats', () => {
  const nameless = { id: 'scheduled_tasks-0' };
  expect(replyRoutines([step(nameless)]).ids).toBe(ID);
  expect(replyRoutines([step({ ...nameless, ...leftOut })])).toEqual({ ids: '', lacksDetails: true });
});

test('the template is known by how it begins, and its first slot by its place', () => {
  const template = routineChatTemplate('zh-CN');
  const slot = firstRoutineSlot(template);
  expect(template.slice(slot?.start, slot?.end)).toBe('时间间隔');
  expect(routineSlotParts(' Create a scheduled task: every 【day】, do 【it】')).toEqual([
    { text: ' Create a scheduled task: every ', slot: false },
    { text: '【day】', slot: true },
    { text: ', do ', slot: false },
    { text: '【it】', slot: true },
  ]);
  expect(routineSlotParts('Create a scheduled task: every day, do it')).toBeNull();
  expect(firstRoutineSlot('Read 【this】')).toBeNull();
});
