import { useEffect, useState } from 'react';
import { displayUri } from '../files/fileSystem';

/** The app's files lie in a database here: the browser needs an address of its own for each. */
export function useDisplayUri(uri: string): string | null {
  const isOurs = uri.startsWith('file:');
  const [shown, setShown] = useState<{ uri: string; address: string } | null>(null);
  useEffect(() => {
    if (!isOurs) return;
    let left = false;
    displayUri(uri).then(
      (address) => left || setShown({ uri, address }),
      // The browser then says that it can't be shown.
      () => left || setShown({ uri, address: uri }),
    );
    return () => {
      left = true;
    };
  }, [uri, isOurs]);
  if (!isOurs) return uri;
  return shown?.uri === uri ? shown.address : null;
}
