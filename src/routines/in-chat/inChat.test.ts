/*
 * Tests how routine ids are read from a reply's tool steps and how the chat template is divided
 * into slots. The steps come from `step`, a successful creation whose fields each case overrides.
 * `replyRoutines` remembers ids by step id in a map that lasts for the whole file, so tests that
 * depend on it must choose their step ids with care.
 */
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
/**
 * The called tool's arguments are JSON inside a string, so they need parsing of their own.
 */
const viaOtherTool = (action: string) => ({
  name: 'call_qel_tool',
  input: { name: 'scheduled_tasks', arguments: JSON.stringify({ action }) },
});

// Each row gives a name, the fields that differ from a successful creation, and the expected ids.
// Repeated ids count once and capitals become small letters.
test.each<[string, Partial<ToolRow>, string[]]>([
  ['created', {}, [ID]],
  ['created through another tool', viaOtherTool('CREATE'), [ID]],
  ['the tool has a prefix', { name: 'x', public_name: 'qel__scheduled_tasks' }, [ID]],
  ['ids in capital letters, and no action', { input: '{}', output: `ID = ${ID.toUpperCase()}` }, [ID]],
  ['the output is a record', { output: { text: `id=${ID} id=${ID}` } }, [ID]],
  ['deleted', viaOtherTool('delete'), []],
  ['ids of something else', { output: `taskid=${ID} task_id=${ID}` }, []],
  ['still running', { status: 'running' }, []],
  ['failed', { status: 'error' }, []],
  ['by another tool', { name: 'web_search' }, []],
])('ids of routines in a reply: %s', (_, given, ids) => {
  expect(savedRoutineIds([step(given)])).toEqual(ids);
});

/**
 * Keeps the status "completed", so the step still counts as one that may have saved a routine.
 */
const withoutDetails = { input: undefined, output: '', detailsDeferred: true, detailsOmitted: true };

// The order matters: the second call stores the ids under "call_seen", and the third, which has no
// output, can get them from there alone.
test('a step’s ids stay known when its details are missing later', () => {
  const before = step({ ...withoutDetails, id: 'call_seen' });
  expect(replyRoutines([before])).toEqual({ ids: '', lacksDetails: true });
  expect(replyRoutines([step({ id: 'call_seen' })])).toEqual({ ids: ID, lacksDetails: false });
  expect(replyRoutines([{ ...before }])).toEqual({ ids: ID, lacksDetails: false });
});

test('ids aren’t remembered for steps without an id of their own', () => {
  // The tool's name plus a number is a made-up id that another chat's step could share.
  const withoutOwnId = { id: 'scheduled_tasks-0' };
  expect(replyRoutines([step(withoutOwnId)]).ids).toBe(ID);
  expect(replyRoutines([step({ ...withoutOwnId, ...withoutDetails })])).toEqual({
    ids: '',
    lacksDetails: true,
  });
});

test('recognises the template by its beginning, and finds its slots', () => {
  const template = routineChatTemplate('zh-CN');
  const slot = firstRoutineSlot(template);
  // The opening bracket is at index 12, so the slot runs from 13 to 17 and leaves out both
  // brackets.
  expect(template.slice(slot?.start, slot?.end)).toBe('时间间隔');
  // The space at the start is ignored for recognition but kept in the parts. The empty text after
  // the last slot is dropped.
  expect(routineSlotParts(' Create a scheduled task: every 【day】, do 【it】')).toEqual([
    { text: ' Create a scheduled task: every ', slot: false },
    { text: '【day】', slot: true },
    { text: ', do ', slot: false },
    { text: '【it】', slot: true },
  ]);
  // The beginning matches but there are no slots; in the next check it is the other way round.
  expect(routineSlotParts('Create a scheduled task: every day, do it')).toBeNull();
  expect(firstRoutineSlot('Read 【this】')).toBeNull();
});
