/*
 * Tells whether `switchStage` in the gate state is 'leaving' or 'covered'.
 */
import { gate } from '../gate/gateState';

export const useLeaving = () =>
  gate.use(({ switchStage }) => switchStage === 'leaving' || switchStage === 'covered');
