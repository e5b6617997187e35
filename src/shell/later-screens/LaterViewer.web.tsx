import type { ViewerScreenProps } from '@/viewer/screen/ViewerScreen';
import { ComingScreen } from './ComingScreen';
import { useLaterScreens } from './laterScreens';

/** It comes with this screen. */
const SHARED_FILE = './shared-file.tsx';

/** The viewer of files, which may still be on its way when somebody opens one. */
export function LaterViewer(file: ViewerScreenProps) {
  const links = useLaterScreens((screens) => screens.links);
  return links ? <links.ViewerScreen {...file} /> : <ComingScreen file={SHARED_FILE} onBack={file.onClose} />;
}
