import { gate } from '../gate/gateState';

/** The poster on screen gives way to the new version. */
export const useLeaving = () =>
  gate.use(({ switchStage }) => switchStage === 'leaving' || switchStage === 'covered');
