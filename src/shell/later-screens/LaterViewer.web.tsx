/*
 * Shows the viewer once the store holds its bundle; until then, a placeholder requests that bundle
 * through a screen file and can already be closed.
 */
import type { ViewerScreenProps } from '@/viewer/screen/ViewerScreen';
import { ComingScreen } from './ComingScreen';
import { useLaterScreens } from './laterScreens';

/** The script of this screen contains the viewer. */
const SHARED_FILE = './shared-file.tsx';

export function LaterViewer(file: ViewerScreenProps) {
  const links = useLaterScreens((screens) => screens.links);
  return links ? <links.ViewerScreen {...file} /> : <ComingScreen file={SHARED_FILE} onBack={file.onClose} />;
}
