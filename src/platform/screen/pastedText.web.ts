import { typedInSight } from '@/lib/unseenSigns';

const PASTED = /^insertFrom(?:Paste|Drop)/;

const asHtml = (text: string) => text.replace(/[&<]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Chromium puts plain text in line by line, and thousands take it 20 seconds. Firefox takes nothing else for fields. */
function putIn(text: string): boolean {
  const words = text.trimEnd();
  if (!document.execCommand('insertHTML', false, asHtml(words)))
    return document.execCommand('insertText', false, text);
  // The caret would stay before a last line that is empty.
  if (words !== text) document.execCommand('insertText', false, text.slice(words.length));
  return true;
}

/** The browser puts it in by itself: in a text that changes afterwards the caret goes to the end, and no way leads back. */
export function keepPastesInSight() {
  document.addEventListener('beforeinput', (event) => {
    const { data, inputType } = event;
    if (!data || !PASTED.test(inputType)) return;
    const text = typedInSight(data);
    if (text !== data && putIn(text)) event.preventDefault();
  });
}
