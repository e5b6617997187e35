import { render } from '@testing-library/react-native';
import { TextInput } from './Text';

const mockHidePicture = jest.fn(async (_isHidden: boolean) => {});
jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireOptionalNativeModule: () => ({ hidePicture: (isHidden: boolean) => mockHidePicture(isHidden) }),
}));

test("a visible password hides the app's screenshot in the list of recent apps", () => {
  const lastSaid = () => mockHidePicture.mock.lastCall?.[0];
  const { rerender, unmount } = render(<TextInput value="a word" />);
  rerender(<TextInput value="a word" secureTextEntry />);
  expect(lastSaid()).toBeUndefined();
  rerender(<TextInput value="a word" secureTextEntry={false} />);
  expect(lastSaid()).toBe(true);
  unmount();
  expect(lastSaid()).toBe(false);
});
