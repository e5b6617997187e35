import type { DeviceControlOp } from './controlQueue';
import {
  type DeviceLease,
  type DeviceScreenAction,
  type DeviceScreenReply,
  type ScreenInput,
  screenBody,
} from './screenActions';

/** After these refusals, the lease is still valid. */
const REFUSALS_IN_CONTROL = ['DISPLAY_CHANGED', 'DEVICE_BUSY', 'PROTECTED_WINDOW', 'HOLD_ENDED'];
const UNPROCESSABLE = 422;
export const keepsLease = ({ code, status }: DeviceScreenReply) =>
  REFUSALS_IN_CONTROL.includes(code ?? '') || status === UNPROCESSABLE;

export type HoldOp = Extract<DeviceControlOp, { kind: 'press' | 'move' | 'lift' }>;
export type HeldButton = Pick<HoldOp, 'point' | 'size'>;

export type SendToScreen = (body: DeviceScreenAction) => Promise<DeviceScreenReply>;

export function createScreenRequests(send: SendToScreen, wantsImage = () => true) {
  const imageOption = () => (wantsImage() ? {} : { image: false as const });

  /** Older versions of the desktop app reject requests with fields that they don't know. */
  async function sendNewer(request: DeviceScreenAction, olderRequest: DeviceScreenAction) {
    const reply = await send(request);
    return !reply.ok && reply.status === UNPROCESSABLE ? send(olderRequest) : reply;
  }

  const input = (body: ScreenInput, { id }: DeviceLease) => send({ ...body, control_session_id: id });

  return {
    input,
    prepare: () => sendNewer({ action: 'prepare', takeover: true, ...imageOption() }, { action: 'prepare' }),
    /** Requests a screenshot, which comes with the size of the screen. */
    measure({ id }: DeviceLease): Promise<DeviceScreenReply | null> {
      const olderRequest = { action: 'screenshot', control_session_id: id } as const;
      return sendNewer({ ...olderRequest, ...imageOption() }, olderRequest).catch(() => null);
    },
    /** Releases the mouse button, if one is held. */
    async lift(lease: DeviceLease, held: HeldButton | null) {
      const body = held && screenBody({ kind: 'lift', ...held }, lease);
      if (body) await input(body, lease).catch(() => {});
    },
    async release({ id }: DeviceLease) {
      await send({ action: 'release', control_session_id: id }).catch(() => {});
    },
  };
}
