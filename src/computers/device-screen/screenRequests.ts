import type { DeviceControlOp } from './controlQueue';
import {
  type DeviceLease,
  type DeviceScreenAction,
  type DeviceScreenReply,
  type ScreenInput,
  screenBody,
} from './screenActions';

/** After these refusals, the user stays in control. */
const KEEPING = ['DISPLAY_CHANGED', 'DEVICE_BUSY', 'PROTECTED_WINDOW', 'HOLD_ENDED'];
const NOT_UNDERSTOOD = 422;
export const keepsLease = ({ code, status }: DeviceScreenReply) =>
  KEEPING.includes(code ?? '') || status === NOT_UNDERSTOOD;

export type HoldOp = Extract<DeviceControlOp, { kind: 'press' | 'move' | 'lift' }>;
export type Held = Pick<HoldOp, 'point' | 'size'>;

export type SendToScreen = (body: DeviceScreenAction) => Promise<DeviceScreenReply>;

export function createScreenRequests(send: SendToScreen, wantsImage = () => true) {
  const wish = () => (wantsImage() ? {} : { image: false as const });

  /** An older version of the desktop app rejects the newer request and gets the older one. */
  async function sendNewer(newer: DeviceScreenAction, older: DeviceScreenAction) {
    const reply = await send(newer);
    return !reply.ok && reply.status === NOT_UNDERSTOOD ? send(older) : reply;
  }

  const input = (body: ScreenInput, { id }: DeviceLease) => send({ ...body, control_session_id: id });

  return {
    input,
    prepare: () => sendNewer({ action: 'prepare', takeover: true, ...wish() }, { action: 'prepare' }),
    measure({ id }: DeviceLease): Promise<DeviceScreenReply | null> {
      const older = { action: 'screenshot', control_session_id: id } as const;
      return sendNewer({ ...older, ...wish() }, older).catch(() => null);
    },
    async lift(lease: DeviceLease, held: Held | null) {
      const body = held && screenBody({ kind: 'lift', ...held }, lease);
      if (body) await input(body, lease).catch(() => {});
    },
    async release({ id }: DeviceLease) {
      await send({ action: 'release', control_session_id: id }).catch(() => {});
    },
  };
}
