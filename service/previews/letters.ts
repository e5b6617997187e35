import { extractRawText } from 'mammoth';
import { assertUnpackable } from './unpacked';

export async function letterWords(path: string): Promise<string> {
  await assertUnpackable(path);
  return (await extractRawText({ path })).value;
}
