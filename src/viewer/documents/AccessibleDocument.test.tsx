import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, View } from 'react-native';
import { AccessibleDocument } from './AccessibleDocument';

jest.mock('../text/readPreviewText', () => ({
  readPreviewText: async () => ({ text: 'The harbour plan\n', truncated: false }),
}));
jest.mock('@/api/addresses/mediaAddresses', () => ({ isOwnMediaUrl: () => true }));

test('screen readers get the text of a document whose pages are pictures', async () => {
  jest.spyOn(AccessibilityInfo, 'isScreenReaderEnabled').mockResolvedValue(true);
  const page = { uri: 'https://example.com/api/files/1/content', attempt: 0 };
  render(
    <QueryClientProvider client={new QueryClient()}>
      <AccessibleDocument page={page}>
        <View />
      </AccessibleDocument>
    </QueryClientProvider>,
  );
  expect(await screen.findByLabelText('The harbour plan')).toBeTruthy();
});
