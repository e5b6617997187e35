import { ComingScreen } from './ComingScreen';
import { screenIn, useLazyScreens } from './lazyScreens';

export function LazyScreen({ file, ...props }: { file: string }) {
  const Screen = useLazyScreens((screens) => screenIn(screens, file));
  return Screen ? <Screen {...props} /> : <ComingScreen file={file} />;
}
