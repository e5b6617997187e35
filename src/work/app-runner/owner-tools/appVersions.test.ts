import { appVersions } from './appVersions';

const revision = (id: string, is_current = false) => ({
  id,
  created_at: '',
  note: ` a \n ${id} `,
  is_current,
});
const versionTexts = (isNewestCurrent: boolean) =>
  appVersions([revision('c', isNewestCurrent), revision('b', true), revision('a')], '').map(
    ({ number, id, isCurrent }) => `${number} ${id}${isCurrent ? ' current' : ''}`,
  );

test('a current state that isn’t saved as a version gets the next number', () => {
  expect(versionTexts(true)).toEqual(['3 c current', '2 b', '1 a']);
  expect(versionTexts(false)).toEqual(['4 null current', '3 c', '2 b', '1 a']);
  expect(appVersions([], '')).toMatchObject([{ number: 1, isCurrent: true }]);
  expect(appVersions([revision('c')], '')[1]?.note).toBe('a c');
});
