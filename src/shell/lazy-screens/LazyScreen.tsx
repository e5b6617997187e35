import { LoadingScreen } from './LoadingScreen';
import { screenIn, useLazyScreens } from './lazyScreens';

export function LazyScreen({ file, ...props }: { file: string }) {
  const Screen = useLazyScreens((screens) => screenIn(screens, file));
  return Screen ? <Screen {...props} /> : <LoadingScreen file={file} />;
}
