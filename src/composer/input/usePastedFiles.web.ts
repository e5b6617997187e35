import { type RefObject, useEffect, useEffectEvent } from 'react';
import { type FileReceiver, receiveFiles } from './receiveFiles';

export function usePastedFiles(field: RefObject<unknown>, receiver: FileReceiver) {
  const paste = useEffectEvent((event: ClipboardEvent) => {
    const { files, types = [] } = event.clipboardData ?? {};
    // Office programs add a picture of copied text to the clipboard. Pasting then inserts the text.
    const isText = types.includes('text/plain') && types.includes('text/html');
    if (event.target !== field.current || !files?.length || isText || !receiver.onFiles) return;
    event.preventDefault();
    receiveFiles(files, receiver);
  });
  useEffect(() => {
    document.addEventListener('paste', paste);
    return () => document.removeEventListener('paste', paste);
  }, []);
}
