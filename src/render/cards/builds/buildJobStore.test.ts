import { setAppPhase } from '@test/platform/system/appState';
import { api } from '@/api/api';
import { noteReconnect } from '@/api/connection/reconnects';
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
const mountCard = (body = FILE) => registerBuildCard({ chatId: 'c', messageId: 'm', body });
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

function reportChat() {
  const changes: BuildPhaseChange[] = [];
  const stopReports = reportBuilds('c', (change) => changes.push(change));
  return { changes, stopReports, phases: () => changes.map(({ phase }) => phase).join(' ') };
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

test('all cards of a job share one poller, which stops when the job has ended', async () => {
  const unmounts = [mountCard(), registerBuildCard({ chatId: 'other', messageId: 'n', body: FILE })];
  await wait(3900);
  expect(fileStatus).toHaveBeenCalledTimes(2);
  fileStatus.mockResolvedValue({ status: 'done', file: { name: 'report.pdf' } });
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(3);
  for (const unmount of unmounts) unmount();
  mountCard();
  await wait(10_000);
  expect(fileStatus).toHaveBeenCalledTimes(3);
});

test('polling stops when the chat is closed, in the background and after a 403, and slows down after failures', async () => {
  const { stopReports } = reportChat();
  const unmountCard = mountCard();
  unmountCard();
  await wait(100);
  setAppPhase('background');
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(1);

  fileStatus.mockRejectedValue(new ApiError(503, 'Busy'));
  setAppPhase('active');
  await wait(13_000);
  expect(fileStatus).toHaveBeenCalledTimes(4);
  stopReports();
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(4);

  fileStatus.mockRejectedValue(new ApiError(403, 'No'));
  mountCard();
  await wait(60_000);
  mountCard();
  await wait(60_000);
  expect(fileStatus).toHaveBeenCalledTimes(5);
});

test('after an outage, a build is polled again at once, although the last request still hangs', async () => {
  let hangUp = () => {};
  fileStatus.mockImplementationOnce(
    () => new Promise((_, reject) => (hangUp = () => reject(new ApiError(0, 'Offline')))),
  );
  mountCard();
  await wait(30_000);
  noteReconnect();
  hangUp();
  await wait(5900);
  expect(fileStatus).toHaveBeenCalledTimes(4);
});

test('an open chat gets reports about its jobs even after their cards have scrolled away', async () => {
  const { changes, stopReports, phases } = reportChat();
  mountCard()();
  await wait(100);
  fileStatus.mockResolvedValue({
    status: 'done',
    file: { name: 'report.pdf' },
    file_id: '7',
    title: 'Sales',
  });
  await wait(2000);
  expect(phases()).toBe('running unmounted done');
  expect(changes.at(-1)).toMatchObject({ fileId: '7', title: 'Sales', messageId: 'm', resourceType: 'file' });
  stopReports();
  expect(phases()).toBe('running unmounted done unmounted');
});

test('a result in the saved reply ends the polling', async () => {
  const { phases } = reportChat();
  mountCard();
  await wait(100);
  mountCard({ ...FILE, status: 'cancelled' });
  await wait(10_000);
  expect(fileStatus).toHaveBeenCalledTimes(1);
  expect(phases()).toBe('running unmounted cancelled');
});

const reply = { role: 'assistant', jobId: 'j2' };
test.each([
  [
    "the app's history has its reply",
    [reply, { role: 'assistant', jobId: 'x', status: 'cancelled' }],
    'done',
  ],
  [
    "the app's history says that it was stopped",
    [{ ...reply }, { ...reply, status: 'cancelled' }],
    'cancelled',
  ],
  ["the app's history has no reply", [{ ...reply, role: 'user' }], 'failed'],
])('a job that the service no longer knows: %s', async (_, history, phase) => {
  jest.mocked(api.appChatStatus).mockRejectedValue(new ApiError(404, 'Gone'));
  jest.mocked(api.getAppChat).mockRejectedValueOnce(new ApiError(0, 'Offline')).mockResolvedValue(history);
  const { phases } = reportChat();
  mountCard({ jobId: 'j2', kind: 'chat', appId: '5' });
  await wait(1000);
  expect(phases()).toBe('running');
  await wait(5000);
  expect(phases()).toBe(`running unmounted ${phase}`);
});
