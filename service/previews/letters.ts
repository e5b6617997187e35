/*
 * Gives the document's words through mammoth, without styles or pictures.
 */
import { extractRawText } from 'mammoth';

export async function letterWords(path: string): Promise<string> {
  return (await extractRawText({ path })).value;
}
