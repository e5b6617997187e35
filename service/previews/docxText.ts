/*
 * Gives a Word document's bare text; a failed read rejects.
 */
import { extractRawText } from 'mammoth';

export async function docxText(path: string): Promise<string> {
  return (await extractRawText({ path })).value;
}
