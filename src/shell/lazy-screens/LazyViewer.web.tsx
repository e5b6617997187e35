import type { ViewerScreenProps } from '@/viewer/screen/ViewerScreen';
import { LoadingScreen } from './LoadingScreen';
import { useLazyScreens } from './lazyScreens';

/** The bundle that contains this screen also contains the viewer. */
const SHARED_FILE = './shared-file.tsx';

export function LazyViewer(file: ViewerScreenProps) {
  const links = useLazyScreens((screens) => screens.links);
  return links ? (
    <links.ViewerScreen {...file} />
  ) : (
    <LoadingScreen file={SHARED_FILE} onBack={file.onClose} />
  );
}
