import { gate } from '../gate/gateState';

/** The app is about to restart, and the poster fades. */
export const useLeaving = () =>
  gate.use(({ switchStage }) => switchStage === 'leaving' || switchStage === 'covered');
