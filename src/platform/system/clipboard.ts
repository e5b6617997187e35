import { setStringAsync } from 'expo-clipboard';

/**
 * Fails when the system refuses. Only browsers take HTML beside a text: here the
 * system would make the text from it, and code would lose its lines.
 */
export async function copyText(text: string, _html?: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took no text');
}
