/*
 * Runs the picker through a whole selection with a mocked library: tick a file, search, tick
 * another, confirm. The two files are ticked in the opposite order to the list, which tells the
 * two orders passed to `onDone` apart.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { LibraryPicker } from './LibraryPicker';

const file = (id: string, more = {}) => ({ file_id: id, type: 'file', name: `${id}.txt`, ...more });
/**
 * Waits for the row, because the files arrive asynchronously.
 */
const checkboxOf = (name: string) => screen.findByRole('checkbox', { name: new RegExp(name) });

test('files stay selected while a search hides them, and are returned in the order of selection', async () => {
  jest
    .spyOn(api, 'kbAllFiles')
    .mockResolvedValue([
      file('first'),
      file('own'),
      { type: 'folder', name: 'folder' },
      file('second', { path: '/Chat notes/second.txt' }),
      { type: 'file', name: 'no id' },
    ]);
  const onDone = jest.fn();
  render(
    <QueryClientProvider client={queryClient}>
      <OnPhone>
        <LibraryPicker visible exclude={new Set(['own'])} onClose={() => {}} onDone={onDone} />
      </OnPhone>
    </QueryClientProvider>,
  );
  fireEvent.press(await checkboxOf('second'));
  // Two of the five entries remain: "own" is excluded, one is a folder and one has no id.
  expect(screen.getAllByRole('checkbox')).toHaveLength(2);
  // The space, the capitals and the accent must not keep "first.txt" from being found.
  fireEvent.changeText(screen.getByLabelText('Search library'), ' FÍRST');
  fireEvent.press(await checkboxOf('first'));
  expect(screen.getAllByRole('checkbox')).toHaveLength(1);

  // The count includes "second", which the search hides at this point.
  fireEvent.press(screen.getByRole('button', { name: 'Add 2' }));
  expect(onDone).toHaveBeenCalledWith(
    ['second', 'first'],
    [expect.objectContaining({ file_id: 'first' }), expect.objectContaining({ file_id: 'second' })],
  );
});
