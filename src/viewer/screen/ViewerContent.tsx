import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fileExtOf } from '@/files/cards/fileCardNames';
import type { ViewerKind } from '@/files/viewerItem';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';
import { PreviewFailure, PreviewGone, PreviewUnsupported } from '@/viewer/PreviewNotice';
import { ArchiveBrowser } from '../archive/ArchiveBrowser';
import { AttachmentHtml } from '../documents/AttachmentHtml';
import { AttachmentModel } from '../documents/AttachmentModel';
import { AttachmentSpreadsheet } from '../documents/AttachmentSpreadsheet';
import { PagedFile } from '../documents/PagedFile';
import { PdfDocument } from '../documents/PdfDocument';
import { AttachmentVideo, ExpiredVideo } from '../media/AttachmentVideo';
import { AudioPage } from '../media/AudioPage';
import { ZoomableImage } from '../media/ZoomableImage';
import type { PreparedViewerItem } from '../prepareItem';
import { AttachmentText } from '../text/AttachmentText';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { TOP_BAR_HEIGHT } from './ViewerTopBar';

export type ViewerPage = PreparedViewerItem & {
  /** Increases with every retry, which mounts the viewer again and reads the file without the cache. */
  attempt: number;
  onRetry: () => void;
  onOpen?: () => void;
  /** Called with 404 or 410. A notice then replaces the viewer. */
  onGone: (status: number) => void;
  onClose?: () => void;
};

const VIEWERS: Partial<Record<ViewerKind, ComponentType<ViewerPage>>> = {
  image: ZoomableImage,
  archive: ArchiveBrowser,
  html: AttachmentHtml,
  markdown: AttachmentText,
  model: AttachmentModel,
  pdf: PdfDocument,
  slides: PagedFile,
  spreadsheet: AttachmentSpreadsheet,
  text: AttachmentText,
  video: AttachmentVideo,
  audio: AudioPage,
};

type ViewerContentProps = {
  page: ViewerPage;
  /** 404 or 410 if the server no longer has the file, otherwise 0. */
  gone: number;
  /**
   * True once the page's opening animation has ended. Heavy viewers are mounted afterwards, so that the
   * animation doesn't stutter.
   */
  hasEntered: boolean;
  /** The content fills the whole screen, and the top bar lies above it. */
  extendsBehindTopBar: boolean;
};

export function ViewerContent({ page, gone, hasEntered, extendsBehindTopBar }: ViewerContentProps) {
  const { top, bottom, left, right } = useSafeAreaInsets();
  // Only pictures may lie under the phone's own buttons: a video has its controls there.
  const fillsScreen = extendsBehindTopBar && page.kind === 'image';
  const frame = {
    paddingTop: extendsBehindTopBar ? 0 : top + TOP_BAR_HEIGHT,
    ...(!fillsScreen && { paddingBottom: bottom, paddingLeft: left, paddingRight: right }),
  };
  return <View style={[styles.page, frame]}>{content(page, gone, hasEntered)}</View>;
}

function content(page: ViewerPage, gone: number, hasEntered: boolean) {
  const { name, kind, uri, attempt, onOpen } = page;
  if (gone) return kind === 'video' ? <ExpiredVideo /> : <PreviewGone name={name} status={gone} />;
  const Viewer = VIEWERS[kind];
  // Files without an extension are usually text.
  if (!Viewer && !fileExtOf(name))
    return <PreviewTextFallback key={`${attempt} ${uri}`} asWritten {...page} />;
  if (!Viewer) return <PreviewUnsupported name={name} onOpen={onOpen} />;
  if (!hasEntered && kind !== 'image') return <LateSpinner after={300} />;
  const failure = <PreviewFailure onRetry={page.onRetry} onOpen={onOpen} />;
  return (
    <ErrorBoundary key={`${attempt} ${uri}`} where={`${kind} viewer`} fallback={failure}>
      <Viewer {...page} />
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
