import { setStringAsync } from 'expo-clipboard';
import { asSeen } from '@/lib/unseenSigns';

/**
 * Nothing goes along that nobody saw. Fails when the system refuses. Only browsers take HTML beside a text: here the
 * system would make the text from it, and code would lose its lines.
 */
export async function copyText(text: string, _html?: string): Promise<void> {
  if (!(await setStringAsync(asSeen(text)))) throw new Error('The clipboard took no text');
}
