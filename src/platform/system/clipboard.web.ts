/**
 * Writes plain text and HTML as one clipboard item, from which the pasting program picks a format.
 * Without HTML or `ClipboardItem`, just the text is written.
 */
export async function copyText(text: string, html?: string): Promise<void> {
  if (html === undefined || typeof ClipboardItem === 'undefined') return navigator.clipboard.writeText(text);
  const formats = {
    'text/plain': new Blob([text], { type: 'text/plain' }),
    'text/html': new Blob([html], { type: 'text/html' }),
  };
  await navigator.clipboard.write([new ClipboardItem(formats)]);
}
