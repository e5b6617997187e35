import { useEffect, useState } from 'react';
import { displayUri } from '../files/fileSystem';

/** In browsers, a file:// URI leads to IndexedDB, so image views need an object URL. Null until it is known. */
export function useDisplayUri(uri: string): string | null {
  const isAppFile = uri.startsWith('file:');
  const [shown, setShown] = useState<{ uri: string; address: string } | null>(null);
  useEffect(() => {
    if (!isAppFile) return;
    let isUnmounted = false;
    displayUri(uri).then(
      (address) => isUnmounted || setShown({ uri, address }),
      // The image view can't show the file's own URI either, and reports the error.
      () => isUnmounted || setShown({ uri, address: uri }),
    );
    return () => {
      isUnmounted = true;
    };
  }, [uri, isAppFile]);
  if (!isAppFile) return uri;
  return shown?.uri === uri ? shown.address : null;
}
