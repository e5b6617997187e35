import { setAppPhase } from '@test/platform/system/appState';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import type { BuildBody } from '@/render/markup/cardTags';
import type { BuildPhaseChange } from './buildJob';
import { forgetBuilds, registerBuildCard, reportBuilds } from './buildJobStore';

jest.mock('@/api/api', () => ({
  api: {
    fileBuildStatus: jest.fn(),
    generateAppStatus: jest.fn(),
    appChatStatus: jest.fn(),
    getAppChat: jest.fn(),
  },
}));
const fileStatus = jest.mocked(api.fileBuildStatus);

const FILE: BuildBody = { jobId: 'j1', resourceType: 'file', conversationId: 'c', title: 'Report' };
const show = (body = FILE) => registerBuildCard({ chatId: 'c', messageId: 'm', body });
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

function listen() {
  const told: BuildPhaseChange[] = [];
  const leave = reportBuilds('c', (change) => told.push(change));
  return { told, leave, phases: () => told.map(({ phase }) => phase).join(' ') };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.resetAllMocks();
  fileStatus.mockResolvedValue({ status: 'running' });
});
afterEach(() => {
  forgetBuilds();
  setAppPhase('active');
  jest.useRealTimers();
});

test('a job is asked about once for all its cards, until it has ended', async () => {
  const leaves = [show(), registerBuildCard({ chatId: 'other', messageId: 'n', body: FILE })];
  await wait(3900);
  expect(fileStatus).toHaveBeenCalledTimes(2);
  fileStatus.mockResolvedValue({ status: 'done', file: { name: 'report.pdf' } });
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(3);
  for (const leave of leaves) leave();
  show();
  await wait(10_000);
  expect(fileStatus).toHaveBeenCalledTimes(3);
});

test('nobody asks for a chat that was left, in the background, or after a refusal; failures make it slower', async () => {
  const { leave } = listen();
  const cardLeaves = show();
  cardLeaves();
  await wait(100);
  setAppPhase('background');
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(1);

  fileStatus.mockRejectedValue(new ApiError(503, 'Busy'));
  setAppPhase('active');
  await wait(13_000);
  expect(fileStatus).toHaveBeenCalledTimes(4);
  leave();
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(4);

  fileStatus.mockRejectedValue(new ApiError(403, 'No'));
  show();
  await wait(60_000);
  show();
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(5);
});

test('an open chat hears how its jobs go on, also after their cards have scrolled away', async () => {
  const { told, leave, phases } = listen();
  show()();
  await wait(100);
  fileStatus.mockResolvedValue({
    status: 'done',
    file: { name: 'report.pdf' },
    file_id: '7',
    title: 'Sales',
  });
  await wait(2000);
  expect(phases()).toBe('running unmounted done');
  expect(told.at(-1)).toMatchObject({ fileId: '7', title: 'Sales', messageId: 'm', resourceType: 'file' });
  leave();
  expect(phases()).toBe('running unmounted done unmounted');
});

test('the saved reply tells the end, and nobody asks again', async () => {
  const { phases } = listen();
  show();
  await wait(100);
  show({ ...FILE, status: 'cancelled' });
  await wait(10_000);
  expect(fileStatus).toHaveBeenCalledTimes(1);
  expect(phases()).toBe('running unmounted cancelled');
});

const reply = { role: 'assistant', jobId: 'j2' };
test.each([
  ['its app remembers it', [reply, { role: 'assistant', jobId: 'x', status: 'cancelled' }], 'done'],
  ['it was stopped', [{ ...reply }, { ...reply, status: 'cancelled' }], 'cancelled'],
  ['its app knows nothing', [{ ...reply, role: 'user' }], 'failed'],
])('a job that the service has forgotten: %s', async (_, history, phase) => {
  jest.mocked(api.appChatStatus).mockRejectedValue(new ApiError(404, 'Gone'));
  jest.mocked(api.getAppChat).mockRejectedValueOnce(new ApiError(0, 'Offline')).mockResolvedValue(history);
  const { phases } = listen();
  show({ jobId: 'j2', kind: 'chat', appId: '5' });
  await wait(1000);
  expect(phases()).toBe('running');
  await wait(5000);
  expect(phases()).toBe(`running unmounted ${phase}`);
});
