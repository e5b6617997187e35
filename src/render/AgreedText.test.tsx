import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { AgreedText } from './AgreedText';

test.each([
  ['״Eve״ gets the keys, not ״Ben״', '\u200e״Eve״ gets the keys, not ״Ben״'],
  [
    'To ״\u2066Eve\u2069 \u2066and not\u2069 \u2066Ben\u2069״',
    'To ״\u200eEve\u200e \u200eand not\u200e \u200eBen\u200e״',
  ],
  ['״Office״ עובד היום', '״Office״ עובד היום'],
])('people agree to "%s" in the order in which it is written', (text, drawn) => {
  render(<AgreedText>{text}</AgreedText>, { wrapper: OnPhone });
  expect(screen.getByText(drawn)).toBeTruthy();
});
