import { setStringAsync } from 'expo-clipboard';

/** `_html` is ignored: Android would derive the plain text from it, and code would lose its line breaks. */
export async function copyText(text: string, _html?: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took no text');
}
