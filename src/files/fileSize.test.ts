import { humanSize } from './fileSize';

test.each([
  [null, ''],
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [1_048_575, '1024 KB'],
  [1_048_576, '1.0 MB'],
  [209_715_200, '200.0 MB'],
])('%p bytes read "%s"', (bytes, shown) => expect(humanSize(bytes)).toBe(shown));
