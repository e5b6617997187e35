import { setStringAsync } from 'expo-clipboard';

/**
 * Rejects if the system refuses. `_html` is used only in browsers: Android would derive the plain text from
 * it, and code would lose its line breaks.
 */
export async function copyText(text: string, _html?: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took no text');
}
