import { formatBytes, humanSize, storageSize } from './fileSize';

test.each([
  [null, ''],
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [1_048_575, '1024 KB'],
  [1_048_576, '1.0 MB'],
  [209_715_200, '200.0 MB'],
])('%p bytes read "%s"', (bytes, shown) => expect(humanSize(bytes)).toBe(shown));

test.each([
  [undefined, ''],
  [-1, '0 B'],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1_572_864, '1.5 MB'],
  [104_815_656, '100.0 MB'],
  [5 * 1024 ** 3, '5.0 GB'],
  [1024 ** 5, '1024 TB'],
])('a folder of %p bytes is "%s" large', (bytes, shown) => expect(storageSize(bytes)).toBe(shown));

test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [10_199, '10.0 KB'],
  [10_240, '10 KB'],
  [1_048_575, '1024 KB'],
  ['2048', '2.0 KB'],
  [-5, '0 B'],
  [2 * 1024 ** 5, '2048 TB'],
])('%p stored bytes are "%s"', (bytes, shown) => expect(formatBytes(bytes)).toBe(shown));
