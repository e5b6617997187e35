import { typedInSight } from '@/lib/unseenSigns';

const PASTED = /^insertFrom(?:Paste|Drop)/;

/** The browser puts it in by itself: in a text that changes afterwards the caret goes to the end, and no way leads back. */
export function keepPastesInSight() {
  document.addEventListener('beforeinput', (event) => {
    const { data, inputType } = event;
    if (!data || !PASTED.test(inputType)) return;
    const text = typedInSight(data);
    if (text !== data && document.execCommand('insertText', false, text)) event.preventDefault();
  });
}
