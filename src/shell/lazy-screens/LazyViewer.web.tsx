import type { ViewerScreenProps } from '@/viewer/screen/ViewerScreen';
import { LoadingScreen } from './LoadingScreen';
import { useLazyScreens } from './lazyScreens';

/** A screen from the same bundle as the viewer: the one with the pages that links open. */
const SHARED_FILE = './shared-file.tsx';

export function LazyViewer(file: ViewerScreenProps) {
  const linkScripts = useLazyScreens(({ links }) => links);
  return linkScripts ? (
    <linkScripts.ViewerScreen {...file} />
  ) : (
    <LoadingScreen file={SHARED_FILE} onBack={file.onClose} />
  );
}
