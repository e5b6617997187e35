import { gate } from '../gate/gateState';

/** Whether an update screen fades out, because the app is about to restart into the new version. */
export const useIsFadingOut = () =>
  gate.use(({ switchStage }) => switchStage === 'fading' || switchStage === 'covered');
