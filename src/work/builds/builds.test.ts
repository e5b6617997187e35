import { setAppPhase } from '@test/platform/system/appState';
import type { ActiveBuilds, BuildJob } from '@/api/endpoints/work/buildJobs';
import { session } from '@/api/session/session';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { buildEndText } from './buildEndText';
import { watchBuilds } from './watchBuilds';

test.each([
  [{ title: 'Report' }, 'Report generated', '《Report》已生成'],
  [{ title: 'Report', kind: 'chat' }, 'Report updated', '《Report》已更新'],
  [{ title: '' }, 'Mini-app generated', '《小應用》已生成'],
  [{ title: 'Report', status: 'cancelled' }, null, null],
])('the build %j is reported as %s', (job, english, chinese) => {
  const textIn = (language: 'en' | 'zh-TW') => buildEndText({ jobId: '1', ...job }, language);
  expect([textIn('en'), textIn('zh-TW')]).toEqual([english, chinese]);
});

describe('watchBuilds', () => {
  let respond: () => Promise<ActiveBuilds>;
  let requestCount: number;
  let ended: string[];
  let stop: () => void;
  const done = (...jobIds: string[]): ActiveBuilds => ({
    done: jobIds.map((jobId): BuildJob => ({ jobId })),
  });
  const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

  const startWatching = () =>
    watchBuilds({
      ownerId: 'anna',
      readBuilds: () => {
        requestCount += 1;
        return respond();
      },
      onEnded: (jobs) => ended.push(jobs.map(({ jobId }) => jobId).join('+')),
    });

  beforeEach(() => {
    jest.useFakeTimers();
    jest.spyOn(session, 'getUserId').mockReturnValue('anna');
    setAppPhase('active');
    requestCount = 0;
    ended = [];
    respond = async () => done();
    void keyValueStorage.removeItem('duriv.toldBuilds:anna');
    stop = startWatching();
  });
  afterEach(() => {
    stop();
    jest.useRealTimers();
  });

  test('reports each build once, and polls more often while one is running', async () => {
    respond = async () => ({ ...done('a', 'b'), building: [{}] });
    await wait(15_000);
    respond = async () => done('a', 'b', 'c');
    await wait(3000);
    expect([requestCount, ended]).toEqual([3, ['a+b', 'c']]);
    await wait(14_000);
    expect(requestCount).toBe(3);

    stop();
    respond = async () => done('a', 'c', 'd');
    stop = startWatching();
    await wait(0);
    expect(ended).toEqual(['a+b', 'c', 'd']);
  });

  test('a failed request is ignored, and the next one follows at the usual time', async () => {
    respond = () => Promise.reject(new Error('no connection'));
    await wait(15_000);
    respond = async () => done('a');
    await wait(15_000);
    expect([requestCount, ended]).toEqual([3, ['a']]);
  });

  test('sends no requests in the background, and one at once when the app returns', async () => {
    await wait(0);
    setAppPhase('background');
    await wait(60_000);
    expect(requestCount).toBe(1);
    setAppPhase('active');
    await wait(0);
    expect(requestCount).toBe(2);
  });

  test('ignores answers that arrive after the account has changed or watching has stopped', async () => {
    respond = async () => {
      jest.spyOn(session, 'getUserId').mockReturnValue('ben');
      return done('a');
    };
    await wait(15_000);
    expect(ended).toEqual([]);
    jest.spyOn(session, 'getUserId').mockReturnValue('anna');
    respond = async () => {
      stop();
      return done('a');
    };
    await wait(60_000);
    expect([requestCount, ended]).toEqual([3, []]);
  });
});
