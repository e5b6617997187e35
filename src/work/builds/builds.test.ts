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
])('%j is announced as %s', (job, english, chinese) => {
  const said = (language: 'en' | 'zh-TW') => buildEndText({ jobId: '1', ...job }, language);
  expect([said('en'), said('zh-TW')]).toEqual([english, chinese]);
});

describe('watching', () => {
  let answer: () => Promise<ActiveBuilds>;
  let asked: number;
  let ended: string[];
  let stop: () => void;
  const done = (...jobIds: string[]): ActiveBuilds => ({
    done: jobIds.map((jobId): BuildJob => ({ jobId })),
  });
  const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

  const watch = () =>
    watchBuilds({
      ownerId: 'anna',
      readBuilds: () => {
        asked += 1;
        return answer();
      },
      onEnded: (jobs) => ended.push(jobs.map(({ jobId }) => jobId).join('+')),
    });

  beforeEach(() => {
    jest.useFakeTimers();
    jest.spyOn(session, 'getUserId').mockReturnValue('anna');
    setAppPhase('active');
    asked = 0;
    ended = [];
    answer = async () => done();
    void keyValueStorage.removeItem('duriv.toldBuilds:anna');
    stop = watch();
  });
  afterEach(() => {
    stop();
    jest.useRealTimers();
  });

  test('each build is reported once, and looked for more often while one runs', async () => {
    answer = async () => ({ ...done('a', 'b'), building: [{}] });
    await wait(15_000);
    answer = async () => done('a', 'b', 'c');
    await wait(3000);
    expect([asked, ended]).toEqual([3, ['a+b', 'c']]);
    await wait(14_000);
    expect(asked).toBe(3);

    stop();
    answer = async () => done('a', 'c', 'd');
    stop = watch();
    await wait(0);
    expect(ended).toEqual(['a+b', 'c', 'd']);
  });

  test('a failure is silent, and the next look comes in its time', async () => {
    answer = () => Promise.reject(new Error('no connection'));
    await wait(15_000);
    answer = async () => done('a');
    await wait(15_000);
    expect([asked, ended]).toEqual([3, ['a']]);
  });

  test('nothing is asked in the background, and at once on coming back', async () => {
    await wait(0);
    setAppPhase('background');
    await wait(60_000);
    expect(asked).toBe(1);
    setAppPhase('active');
    await wait(0);
    expect(asked).toBe(2);
  });

  test('what arrives for another account, or after the end, is dropped', async () => {
    answer = async () => {
      jest.spyOn(session, 'getUserId').mockReturnValue('ben');
      return done('a');
    };
    await wait(15_000);
    expect(ended).toEqual([]);
    jest.spyOn(session, 'getUserId').mockReturnValue('anna');
    answer = async () => {
      stop();
      return done('a');
    };
    await wait(60_000);
    expect([asked, ended]).toEqual([3, []]);
  });
});
