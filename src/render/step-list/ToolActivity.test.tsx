import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { openedOutside } from '@test/platform/system/systemLinks';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { type ComponentProps, useState } from 'react';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { ToolActivity } from './ToolActivity';

jest.mock('@/platform/system/systemLinks', () => jest.requireActual('@test/platform/system/systemLinks'));
jest.mock('expo-router', () => ({ useRouter: () => ({}) }));

type Props = ComponentProps<typeof ToolActivity>;

const client = new QueryClient();
afterAll(() => client.clear());

function Reply(props: Props) {
  const [open, setOpen] = useState(false);
  return (
    <QueryClientProvider client={client}>
      <ToolActivity expanded={open} onExpandedChange={setOpen} {...props} />
    </QueryClientProvider>
  );
}
const show = (props: Props) => render(<Reply {...props} />, { wrapper: OnPhone });
const press = (name: string | RegExp, place = 0) => {
  const button = screen.getAllByRole('button', { name })[place];
  if (button) fireEvent.press(button);
};

const step = (id: string, name: string, more: Partial<ToolRow> = {}): ToolRow => ({
  id,
  name,
  status: 'completed',
  ...more,
});
const READ = step('1', 'read_file', { input: { file_path: 'a.md' }, output: 'Boats' });
const MAKE = step('2', 'run_command', { status: 'running', input: { command: 'make' } });

test.each<[string, Props, string | null]>([
  ['nothing worth a line', { thinkingDuration: 0.5 }, null],
  ['thinking', { thinkingDuration: 8, thinkingRunning: true, streaming: true }, 'Thinking'],
  ['having thought', { thinkingDuration: 8 }, 'Thought for 8s'],
  ['one step at work', { tools: [MAKE], streaming: true }, 'Running command: make'],
  ['one step done, one at work', { tools: [READ, MAKE], streaming: true }, 'Read file: a.md'],
  [
    'steps that wait',
    {
      tools: [
        READ,
        step('3', 'browser', { output: { status: 'waiting_user' } }),
        step('4', 'memory', { status: 'queued' }),
      ],
    },
    'Read 1 file, used 2 tools · Waiting for you 1 · Pending 1',
  ],
])('a reply with %s', (_, props, label) => {
  show(props);
  const line = screen.queryByRole('button');
  expect(line ? line.props.accessibilityLabel : null).toBe(label);
});

test('a step shows its request and its result from the tap that opens it to the one that closes it', () => {
  const failed = step('1', 'read_file', {
    status: 'error',
    input: { file_path: 'a.md' },
    output: 'No such file',
  });
  const { rerender } = show({ tools: [failed] });
  press('Read file: a.md');
  expect(screen.queryByText('No such file')).toBeNull();
  press('Read file: a.md', 1);
  rerender(<Reply tools={[failed, MAKE]} />);
  expect(screen.getByText(/"file_path": "a.md"/)).toBeTruthy();
  expect(screen.getByText('No such file')).toBeTruthy();
  press('Read file: a.md', 1);
  expect(screen.queryByText('No such file')).toBeNull();
});

test('details that a saved reply lacks are loaded when the list is opened', () => {
  const request = jest.fn();
  const { rerender } = show({
    tools: [step('1', 'read_file', { detailsOmitted: true, detailsDeferred: true })],
    details: { loading: false, request },
  });
  expect(request).not.toHaveBeenCalled();
  press('Read file');
  expect(request).toHaveBeenCalledTimes(1);
  press('Read file', 1);
  expect(screen.getByText(/aren’t saved on this device/)).toBeTruthy();
  rerender(<Reply tools={[READ]} details={{ loading: false, request }} />);
  expect(screen.getByText('Boats')).toBeTruthy();
  expect(request).toHaveBeenCalledTimes(1);
});

test('an agent shows its newest step while closed, and all of them when open', () => {
  const agent = step('1', 'agent', {
    status: 'running',
    input: { description: 'Find boats', prompt: 'Find them all' },
  });
  const plan = step('0', 'run_command', { input: { command: 'ls' } });
  show({ tools: [plan, agent, { ...READ, id: '2', parent_id: '1' }, { ...MAKE, id: '3', parent_id: '1' }] });
  press('Ran command: ls');
  expect(screen.getByText('Running command: make')).toBeTruthy();
  press(/Running agent/);
  expect(screen.getByText('Find them all')).toBeTruthy();
  press('Read file: a.md');
  expect(screen.getByText('Boats')).toBeTruthy();
});

test('results of a search open as links', () => {
  const results = [{ title: 'Harbour office', url: 'https://harbour.example.com' }];
  show({ tools: [step('1', 'web_search', { output: { results } })] });
  press('Searched the web');
  press('Searched the web', 1);
  fireEvent.press(screen.getByRole('link', { name: /^Harbour office/ }));
  expect(openedOutside).toEqual(['https://harbour.example.com/']);
});

test('a new assistant refreshes the lists of assistants, once', () => {
  const refresh = jest.spyOn(client, 'invalidateQueries');
  const made = step('1', 'my_bots', { input: { action: 'create', name: 'Scout' } });
  const { rerender } = show({ tools: [{ ...made, status: 'running' }] });
  expect(refresh).not.toHaveBeenCalled();
  for (const tools of [[made], [made, READ]]) rerender(<Reply tools={tools} />);
  expect(refresh).toHaveBeenCalledTimes(1);
});
