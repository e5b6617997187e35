import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cacheFolder, removeFile, writeText } from '@/platform/files/fileSystem';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { randomUuid } from '@/platform/system/random';
import { Spinner } from '@/ui/controls/Spinner';
import { type PageColors, pagedDocumentHtml } from './pagedDocumentHtml';
import { pageMessage } from './pageMessage';

export type PagedDocumentProps = PageColors & {
  /** Local URIs of the page images; null while an image is missing. */
  pages: readonly (string | null)[];
  /** Width divided by height, for each page. */
  ratios: readonly number[];
  /** The page that the user sees, as reported by `onPage`. Starts at 1. */
  page: number;
  onPage: (page: number) => void;
  onFailure: () => void;
};

/** A web view scrolls and zooms long documents better than a list. */
export function AndroidPagedDocument(props: PagedDocumentProps) {
  const layoutKey = [
    props.backgroundColor,
    props.borderColor,
    ...props.ratios.map((ratio) => ratio.toFixed(4)),
  ].join(' ');
  return <PagesWebView key={layoutKey} {...props} />;
}

function PagesWebView({
  pages,
  ratios,
  backgroundColor,
  borderColor,
  page,
  onPage,
  onFailure,
}: PagedDocumentProps) {
  const webView = useRef<LockedWebViewHandle>(null);
  const sentPages = useRef(new Set<number>());
  const [file, setFile] = useState<string | null>(null);
  const [loadCount, setLoadCount] = useState(0);
  const [hasPicture, setHasPicture] = useState(false);

  const writePage = useEffectEvent((uri: string) =>
    writeText(uri, pagedDocumentHtml(ratios, { backgroundColor, borderColor }, randomUuid())),
  );
  const fail = useEffectEvent(onFailure);
  useEffect(() => {
    const uri = `${cacheFolder}document-preview-${randomUuid()}.html`;
    let isUnmounted = false;
    const writing = writePage(uri).then(
      () => isUnmounted || setFile(uri),
      () => isUnmounted || fail(),
    );
    return () => {
      isUnmounted = true;
      void writing.then(() => removeFile(uri)).catch(() => {});
    };
  }, []);

  useEffect(() => {
    if (!loadCount) return;
    const newPages = pages.flatMap((page, index) =>
      page?.startsWith('file://') && !sentPages.current.has(index) ? [[index, page] as const] : [],
    );
    if (newPages.length === 0) return;
    for (const [index] of newPages) sentPages.current.add(index);
    webView.current?.send(JSON.stringify(newPages));
  }, [pages, loadCount]);

  const handleMessage = (text: string) => {
    const message = pageMessage(text);
    if (message?.loaded === true) {
      // The web view may have loaded again, without any images and at its top.
      sentPages.current.clear();
      setLoadCount((times) => times + 1);
      if (page > 1) webView.current?.run(`boxes[${page - 1}].scrollIntoView({ block: 'center' }); true;`);
    } else if (message?.ready === true) setHasPicture(true);
    else if (message?.failed === true) onFailure();
    else if (typeof message?.page === 'number' && Number.isInteger(message.page)) {
      if (message.page >= 1 && message.page <= ratios.length) onPage(message.page);
    }
  };
  return (
    <View style={[styles.fill, { backgroundColor }]}>
      {file && (
        <LockedWebView
          ref={webView}
          url={file}
          rights={{ localPictures: true }}
          mayOpen={() => false}
          onMessage={handleMessage}
          onError={onFailure}
          style={[styles.fill, { backgroundColor }]}
        />
      )}
      {!hasPicture && (
        <View pointerEvents="none" style={styles.spinner}>
          <Spinner color="#8e8e93" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, alignSelf: 'stretch' },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
