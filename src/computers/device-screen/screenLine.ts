import { pause } from '@/lib/pause';
import type { DeviceControlOp } from './controlQueue';
import {
  type DeviceLease,
  type DeviceScreenAction,
  type DeviceScreenReply,
  type ScreenInput,
  screenBody,
} from './screenActions';

/** The assistant waits for as long as the computer counts on the user. */
const RELEASE_AGAIN_MS: readonly number[] = [1000, 3000, 9000];

/** Refusals after which control goes on. */
const KEEPING = ['DISPLAY_CHANGED', 'DEVICE_BUSY', 'PROTECTED_WINDOW', 'HOLD_ENDED'];
const NOT_UNDERSTOOD = 422;
export const keepsLease = ({ code, status }: DeviceScreenReply) =>
  KEEPING.includes(code ?? '') || status === NOT_UNDERSTOOD;

/** Nobody knows what has become of the step. */
export const isUnanswered = ({ code, status }: DeviceScreenReply) =>
  !code && (status === 0 || Number(status) >= 500);

export type HoldOp = Extract<DeviceControlOp, { kind: 'press' | 'move' | 'lift' }>;
/** A button that is down, and where. */
export type Held = Pick<HoldOp, 'point' | 'size'>;

export type SendToScreen = (body: DeviceScreenAction) => Promise<DeviceScreenReply>;

/** What a computer is told, whatever its age, and on a bad line. */
export function createScreenLine(send: SendToScreen, wantsImage = () => true) {
  const wish = () => (wantsImage() ? {} : { image: false as const });

  /** Computers that don't know a body yet get the older one. */
  async function sendNewer(newer: DeviceScreenAction, older: DeviceScreenAction) {
    const reply = await send(newer);
    return !reply.ok && reply.status === NOT_UNDERSTOOD ? send(older) : reply;
  }

  const input = (body: ScreenInput, { id }: DeviceLease) => send({ ...body, control_session_id: id });

  return {
    input,
    prepare: () => sendNewer({ action: 'prepare', takeover: true, ...wish() }, { action: 'prepare' }),
    /** Measures the screen. */
    measure({ id }: DeviceLease): Promise<DeviceScreenReply | null> {
      const older = { action: 'screenshot', control_session_id: id } as const;
      return sendNewer({ ...older, ...wish() }, older).catch(() => null);
    },
    /** Says whether control still holds. */
    check: ({ id }: DeviceLease): Promise<DeviceScreenReply | null> =>
      send({ action: 'screenshot', control_session_id: id, image: false }).catch(() => null),
    /** No button stays down. */
    async lift(lease: DeviceLease, held: Held | null) {
      const body = held && screenBody({ kind: 'lift', ...held }, lease);
      if (body) await input(body, lease).catch(() => {});
    },
    async release({ id }: DeviceLease) {
      const body = { action: 'release', control_session_id: id } as const;
      for (const waitMs of RELEASE_AGAIN_MS) {
        const reply = await send(body).catch(() => null);
        if (!reply || !isUnanswered(reply)) return;
        await pause(waitMs);
      }
      await send(body).catch(() => {});
    },
  };
}
