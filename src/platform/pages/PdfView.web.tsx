import { useEffect, useEffectEvent, useState } from 'react';
import { readContent } from '../files/browserFiles';
import type { PdfViewProps } from './PdfView';

/** The browser's own view of a PDF. */
export function PdfView({ uri, onError }: PdfViewProps) {
  const [address, setAddress] = useState<string | null>(null);
  const fail = useEffectEvent(onError);
  useEffect(() => {
    let made = '';
    let left = false;
    const show = async () => {
      if (!navigator.pdfViewerEnabled) throw new Error('This browser shows no PDF');
      const content = await readContent(uri);
      // Whatever the file is: as a web page it would run with the rights of the app.
      made = URL.createObjectURL(new Blob([content], { type: 'application/pdf' }));
      if (left) URL.revokeObjectURL(made);
      else setAddress(made);
    };
    show().catch(() => left || fail());
    return () => {
      left = true;
      URL.revokeObjectURL(made);
    };
  }, [uri]);
  return (
    address && (
      <iframe
        title="PDF"
        src={`${address}#view=FitH&pagemode=none`}
        style={{ border: 'none', width: '100%', height: '100%' }}
      />
    )
  );
}
