/*
 * Renders the screen of a route file from the loaded bundles, or a placeholder that loads it.
 */
import { ComingScreen } from './ComingScreen';
import { screenIn, useLaterScreens } from './laterScreens';

export function LaterScreen({ file, ...props }: { file: string }) {
  const Screen = useLaterScreens((screens) => screenIn(screens, file));
  return Screen ? <Screen {...props} /> : <ComingScreen file={file} />;
}
