import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { PersonAvatar } from './PersonAvatar';

test('a loaded avatar hides the initial', () => {
  render(<PersonAvatar name="Ben" avatar="/ben.png" size={32} />, { wrapper: OnPhone });
  const letter = () => screen.queryByText('B', { includeHiddenElements: true });
  expect(letter()).toBeTruthy();
  fireEvent(screen.UNSAFE_getByType(Image), 'load', { source: { width: 64, height: 64 } });
  expect(letter()).toBeNull();
});
