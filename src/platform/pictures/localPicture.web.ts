import { useEffect, useState } from 'react';
import { displayUri } from '../files/fileSystem';

/** The app's files lie in the browser's database, so each one needs an object URL to be shown. */
export function useDisplayUri(uri: string): string | null {
  const isOurs = uri.startsWith('file:');
  const [shown, setShown] = useState<{ uri: string; address: string } | null>(null);
  useEffect(() => {
    if (!isOurs) return;
    let left = false;
    displayUri(uri).then(
      (address) => left || setShown({ uri, address }),
      // With the original URI, the image view reports an error.
      () => left || setShown({ uri, address: uri }),
    );
    return () => {
      left = true;
    };
  }, [uri, isOurs]);
  if (!isOurs) return uri;
  return shown?.uri === uri ? shown.address : null;
}
