import { gate } from '../gate/gateState';

/** Whether the update screen is making room for the picture that Android shows during the restart. */
export const useIsLeaving = () =>
  gate.use(({ switchStage }) => switchStage === 'leaving' || switchStage === 'covered');
