import type { ToolRow } from '@/conversations/reply/toolRows';
import { stepKind } from './stepKind';
import { getToolActivityRows, getToolDisplayStatus } from './toolRows';

const step = (id: string, more: Partial<ToolRow> = {}): ToolRow => ({
  id,
  name: 'read_file',
  status: 'completed',
  ...more,
});

test('several reports of a step become one row, whose status never goes back', () => {
  const input = { file_path: 'a' };
  const reports = [
    step('1', { status: 'running' }),
    step('2'),
    step('1', { output: 'A' }),
    step('1', { status: 'running', input }),
  ];
  expect(getToolActivityRows(reports)).toEqual([step('1', { output: 'A', input }), step('2')]);
});

test.each([
  ['what the reply shows otherwise', step('1', { name: 'show_card' }), 0, 0],
  ['checks', step('1', { name: 'verify_sum' }), 0, 0],
  ['what still runs', step('1', { status: 'running' }), 1, 0],
  ['a delivery without a file', step('1', { name: 'my_files', input: { paths: [' '] } }), 0, 0],
  ['a delivery', step('1', { name: 'my_files', input: '{"path":"a.pdf"}' }), 1, 1],
  ['a tool by its public name', step('1', { name: '', public_name: 'grep' }), 1, 1],
])('%s shows while the reply runs and later: %#', (_, row, live, settled) => {
  expect([getToolActivityRows([row]).length, getToolActivityRows([row], false).length]).toEqual([
    live,
    settled,
  ]);
});

test.each<[Partial<ToolRow>, string]>([
  [{ status: 'running', output: '{"ok":false}' }, 'running'],
  [{ success: false, output: { cancelled: true } }, 'cancelled'],
  [{ output: '{"ok":false}' }, 'failed'],
  [{ status: 'error' }, 'failed'],
  [{ output: { status: 'waiting_user' } }, 'waiting'],
  [{ output: { status: 'pending' } }, 'pending'],
  [{ output: { status: 'pending' }, name: 'request_approval' }, 'waiting'],
  [{ output: '{not json' }, 'completed'],
  [{ status: undefined }, 'pending'],
])('a step with %j is %s', (row, status) => {
  expect(getToolDisplayStatus(step('1', row))).toBe(status);
});

test.each([
  ['search_files', {}, 'find'],
  ['search_news', {}, 'search'],
  ['local_computer', { action: 'glob' }, 'find'],
  ['local_computer', 'glob', 'other'],
  ['constructor', {}, 'other'],
])('%s with %j counts as %s', (name, input, kind) => {
  expect(stepKind(step('1', { name, input }))).toBe(kind);
});
