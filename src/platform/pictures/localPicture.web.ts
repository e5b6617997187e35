import { useEffect, useState } from 'react';
import { displayUri } from '../files/fileSystem';

/** In browsers, a file:// URI leads to IndexedDB, so the image view needs an object URL. */
export function useDisplayUri(uri: string): string | null {
  const isOurs = uri.startsWith('file:');
  const [shown, setShown] = useState<{ uri: string; address: string } | null>(null);
  useEffect(() => {
    if (!isOurs) return;
    let left = false;
    displayUri(uri).then(
      (address) => left || setShown({ uri, address }),
      // The image view can't show the file's own URI either, and reports the error.
      () => left || setShown({ uri, address: uri }),
    );
    return () => {
      left = true;
    };
  }, [uri, isOurs]);
  if (!isOurs) return uri;
  return shown?.uri === uri ? shown.address : null;
}
