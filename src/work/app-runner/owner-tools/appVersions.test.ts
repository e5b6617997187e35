import { appVersions } from './appVersions';

const kept = (id: string, is_current = false) => ({ id, created_at: '', note: ` a \n ${id} `, is_current });
const shown = (isNewestCurrent: boolean) =>
  appVersions([kept('c', isNewestCurrent), kept('b', true), kept('a')], '').map(
    ({ number, id, isCurrent }) => `${number} ${id}${isCurrent ? ' now' : ''}`,
  );

test('the present state is the newest version, or one more', () => {
  expect(shown(true)).toEqual(['3 c now', '2 b', '1 a']);
  expect(shown(false)).toEqual(['4 null now', '3 c', '2 b', '1 a']);
  expect(appVersions([], '')).toMatchObject([{ number: 1, isCurrent: true }]);
  expect(appVersions([kept('c')], '')[1]?.note).toBe('a c');
});
