import { getStringAsync, setStringAsync } from 'expo-clipboard';

/** Fails when the system refuses. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took no text');
}

/** "" when there is no text. */
export const readCopiedText = (): Promise<string> => getStringAsync();
