import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { prepareItem } from '../prepareItem';
import { ViewerContent, type ViewerPage } from './ViewerContent';

jest.mock('react-native-pdf', () => 'Pdf');
jest.mock('../text/AttachmentText', () => ({
  AttachmentText: () => {
    throw new Error('Unexpected text');
  },
}));

test('if a viewer throws an error, a message offers to open the file in another app', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const page: ViewerPage = {
    ...prepareItem({ name: 'notes.txt', text: 'Notes' }, () => []),
    attempt: 0,
    onRetry: () => {},
    onOpen: () => {},
    onGone: () => {},
  };
  render(
    <OnPhone>
      <ViewerContent page={page} gone={0} hasEntered extendsBehindTopBar={false} />
    </OnPhone>,
  );
  expect(screen.getByRole('alert')).toHaveTextContent('Couldn’t preview this file');
  expect(screen.getByRole('button', { name: 'Open in another app' })).toBeTruthy();
});
