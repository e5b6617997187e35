import { act, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { Text } from '@/ui/text/Text';
import { useWorkIcon, WORK_ICON_BATCH_MS, WORK_ICON_RETRY_MS } from './workIcons';

jest.mock('@/api/api', () => ({ api: { getWorkIcons: jest.fn() } }));
const getWorkIcons = jest.mocked(api.getWorkIcons);

const Card = ({ kind, id }: { kind: 'app' | 'doc'; id: string }) => (
  <Text>{`${kind}${id}: ${useWorkIcon(kind, id)?.icon_url ?? 'none'}`}</Text>
);
const wait = (ms: number) => act(async () => void jest.advanceTimersByTime(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('cards that appear together share a request; missing icons are requested again later', async () => {
  getWorkIcons.mockResolvedValue({ app: { 1: { icon_url: '/a.png' } }, doc: {} });
  const cards = (
    <>
      <Card kind="app" id="1" />
      <Card kind="app" id="1" />
      <Card kind="doc" id="2" />
      <Card kind="app" id="" />
    </>
  );
  render(cards);
  await wait(WORK_ICON_BATCH_MS);
  expect(getWorkIcons.mock.calls).toEqual([[['1'], ['2']]]);
  expect(screen.getAllByText('app1: /a.png')).toHaveLength(2);
  expect(screen.getByText('doc2: none')).toBeTruthy();

  screen.unmount();
  render(cards);
  await wait(WORK_ICON_BATCH_MS);
  expect(getWorkIcons).toHaveBeenCalledTimes(1);

  screen.unmount();
  await wait(WORK_ICON_RETRY_MS);
  render(cards);
  await wait(WORK_ICON_BATCH_MS);
  expect(getWorkIcons.mock.lastCall).toEqual([[], ['2']]);
});

test('icons that could not be read show once the server answers', async () => {
  getWorkIcons
    .mockReset()
    .mockRejectedValueOnce(new ApiError(503, 'Busy'))
    .mockResolvedValue({ app: { late: { icon_url: '/late.png' } }, doc: {} });
  render(<Card kind="app" id="late" />);
  for (const ms of [WORK_ICON_BATCH_MS, 1000]) await wait(ms);
  expect(screen.getByText('applate: /late.png')).toBeTruthy();
});

test('more cards than one request may name take several', async () => {
  getWorkIcons.mockReset().mockImplementation(async (apps) => ({
    app: Object.fromEntries(apps.map((id) => [id, { icon_url: `/${id}.png` }])),
    doc: {},
  }));
  const ids = Array.from({ length: 150 }, (_, place) => `many${place}`);
  render(
    <>
      {ids.map((id) => (
        <Card key={id} kind="app" id={id} />
      ))}
    </>,
  );
  await wait(WORK_ICON_BATCH_MS);
  expect(getWorkIcons.mock.calls.map(([apps]) => apps.length)).toEqual([100, 50]);
  expect(screen.getByText('appmany149: /many149.png')).toBeTruthy();
});
