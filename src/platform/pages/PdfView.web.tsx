import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { isRecord } from '@/lib/isRecord';
import { showUnseenSigns } from '@/lib/unseenSigns';
import { readContent } from '../files/browserFiles';
import { bringScripts } from '../system/laterScripts';
import { tellingEscape, useEscapeFromFrame } from './escapeFromFrame';
import { hearPage } from './hearPage';
import { useKeysUntilTouched } from './keptKeys';
import type { PdfViewProps } from './PdfView';
import { PDF_PAGE } from './pdfPage';

export type { PdfViewHandle, PdfViewProps } from './PdfView';

/** Where the build puts the library that reads a PDF (`metro.config.js`). */
const LIBRARY = '/pdf/';
const PARTS = /^(cmaps|standard_fonts|wasm)\/[\w-]+\.\w+$/;

/** Documents that were seen before open without a connection, too. */
const parts = new Map<string, Promise<Blob>>();

function fetchPart(file: string): Promise<Blob> {
  const known = parts.get(file);
  if (known) return known;
  const part = bringScripts(async () => {
    const answer = await fetch(LIBRARY + file);
    // A server may answer with the app what it doesn't have.
    if (!answer.ok || answer.headers.get('Content-Type')?.includes('html')) throw new Error(`No ${file}`);
    return answer.blob();
  });
  parts.set(file, part);
  part.catch(() => parts.delete(file));
  return part;
}

export const fetchPdfReader = () => Promise.all(['pdf.min.mjs', 'pdf.worker.min.mjs'].map(fetchPart));

/** The browser's own view would let a file lead the whole app elsewhere, and send what is typed into it. */
export function PdfView({ ref, uri, gap, onPage, onLink, onLocked, onError }: PdfViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  useEscapeFromFrame(frame);
  useKeysUntilTouched(frame, true);
  const tell = (message: unknown) => frame.current?.contentWindow?.postMessage(message, '*');
  useImperativeHandle(ref, () => ({ enlarge: (factor) => tell({ enlarge: factor }) }));

  const hear = useEffectEvent((data: Readonly<Record<string, unknown>>, open: () => void) => {
    const { says, page, count, address, file, texts, wasTried } = data;
    if (says === 'ready') open();
    if (says === 'failed') onError();
    if (says === 'page' && typeof page === 'number' && typeof count === 'number') onPage?.(page, count);
    if (says === 'leads to' && typeof address === 'string') onLink?.(address);
    if (says === 'quotes' && Array.isArray(texts)) {
      tell({ quotes: texts.map((text) => showUnseenSigns(String(text), 'read')) });
    }
    if (says === 'locked') onLocked?.((password) => tell({ password }), wasTried === true);
    if (says === 'needs' && typeof file === 'string' && PARTS.test(file)) {
      // Without it, words or whole pages would be missing in silence.
      fetchPart(file)
        .then(async (part) => tell({ file, content: new Uint8Array(await part.arrayBuffer()) }))
        .catch(onError);
    }
  });
  const give = useEffectEvent(tell);
  const fail = useEffectEvent(onError);

  useEffect(() => {
    let left = false;
    const files = Promise.all([readContent(uri), fetchPdfReader()]);
    const open = () =>
      files.then(
        ([pdf, [library, worker]]) => left || give({ pdf, library, worker, gap }),
        () => left || fail(),
      );
    const stopHearing = hearPage(frame, (data) => isRecord(data) && hear(data, open));
    return () => {
      left = true;
      stopHearing();
    };
  }, [uri, gap]);
  return (
    <iframe
      ref={frame}
      title="PDF"
      srcDoc={tellingEscape(PDF_PAGE)}
      sandbox="allow-scripts"
      style={{ border: 'none', width: '100%', height: '100%' }}
    />
  );
}
