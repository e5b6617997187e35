import { pause } from '@/lib/pause';
import { type DeviceControlOp, MAX_QUEUE, queueOp } from './controlQueue';
import {
  type DeviceLease,
  type DeviceScreenReply,
  screenBody,
  screenSizeOf,
  screenshotOf,
} from './screenActions';
import {
  createScreenRequests,
  type Held,
  type HoldOp,
  keepsLease,
  type SendToScreen,
} from './screenRequests';

/** Waits between attempts to get control, while the assistant finishes its current action. */
const PREPARE_RETRY_MS: readonly number[] = [400, 700, 1000, 1300, 1600, 2000];
const IDLE_RELEASE_MS = 45_000;
const IDLE_RELEASE_WHILE_AI_MS = 15_000;
const HAND_BACK_MS = 4000;

export const idleReleaseMs = (isAiRunning: boolean) =>
  isAiRunning ? IDLE_RELEASE_WHILE_AI_MS : IDLE_RELEASE_MS;

/** "waiting": the assistant is finishing its current action. */
export type ControlPhase = 'idle' | 'connecting' | 'waiting' | 'ready';
type Screenshot = NonNullable<ReturnType<typeof screenshotOf>>;

export type DeviceControlOptions = {
  key: string;
  send: SendToScreen;
  idleMs: () => number;
  /** False while a live picture shows the screen, so that no screenshots are needed. */
  wantsImage?: () => boolean;
  onPhase?: (phase: ControlPhase) => void;
  onLease?: (isHolding: boolean) => void;
  onFailure?: (failure: unknown) => void;
  onSettled?: (op: DeviceControlOp, wasApplied: boolean) => void;
  onApplied?: () => void;
  onScreenshot?: (screenshot: Screenshot) => void;
};

const isHoldOp = (op: DeviceControlOp): op is HoldOp =>
  op.kind === 'press' || op.kind === 'move' || op.kind === 'lift';

const isTyped = ({ kind }: DeviceControlOp) => kind === 'type' || kind === 'key';

/** Releases of control that are still running, by `key`. The next control waits for them. */
const handingBack = new Map<string, Promise<void>>();

/**
 * Controls a linked computer from the first touch until control is given back. Each input is sent after the
 * response to the one before.
 */
export function createDeviceControl(options: DeviceControlOptions) {
  const { key, idleMs } = options;
  const requests = createScreenRequests(options.send, options.wantsImage);
  let queue: readonly DeviceControlOp[] = [];
  let lease: DeviceLease | null = null;
  let acquiring: Promise<DeviceLease | null> | null = null;
  let held: Held | null = null;
  let phase: ControlPhase = 'idle';
  let pumping: Promise<void> | null = null;
  let current: DeviceControlOp | null = null;
  let isDisposed = false;
  let idleTimer: ReturnType<typeof setTimeout> | undefined;
  let endWait = () => {};

  /** After `dispose`, control is kept until the last typed text has been sent. */
  const needsControl = () => !isDisposed || (current !== null && (isTyped(current) || queue.length > 0));

  function setPhase(next: ControlPhase) {
    if (phase === next) return;
    phase = next;
    if (!isDisposed) options.onPhase?.(next);
  }
  function setLease(next: DeviceLease | null) {
    const wasHolding = lease !== null;
    lease = next;
    setPhase(next ? 'ready' : 'idle');
    if (wasHolding !== (next !== null) && !isDisposed) options.onLease?.(next !== null);
  }
  const report = (failure: unknown) => {
    if (!isDisposed) options.onFailure?.(failure);
  };
  const settle = (op: DeviceControlOp, wasApplied: boolean) => {
    if (!isDisposed) options.onSettled?.(op, wasApplied);
  };
  function takeScreenshot(reply: DeviceScreenReply) {
    const screenshot = screenshotOf(reply);
    if (screenshot && !isDisposed) options.onScreenshot?.(screenshot);
  }

  async function letGo(from: DeviceLease) {
    const pointer = held;
    held = null;
    await requests.lift(from, pointer);
  }
  function waitFor(ms: number): Promise<boolean> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => resolve(true), ms);
      endWait = () => {
        clearTimeout(timer);
        resolve(false);
      };
    });
  }

  const giveUp = (failure?: unknown) => {
    setPhase('idle');
    if (failure !== undefined) report(failure);
    return null;
  };

  async function prepare(): Promise<DeviceLease | null> {
    // After `dispose`, `handingBack` holds this control's own release, which waits for this call to end.
    const last = isDisposed ? undefined : handingBack.get(key);
    if (last) await Promise.race([last, pause(HAND_BACK_MS)]);
    for (let attempt = 0; needsControl(); attempt += 1) {
      setPhase(attempt ? 'waiting' : 'connecting');
      const reply = await requests.prepare();
      const id = reply.ok ? reply.control_session_id : null;
      const size = screenSizeOf(reply);
      if (!needsControl() || (reply.ok && !size)) {
        if (id) await requests.release({ id, width: 0, height: 0 });
        return needsControl() ? giveUp({ ok: false, code: 'NO_IMAGE' }) : giveUp();
      }
      if (id && size) {
        setLease({ id, ...size });
        takeScreenshot(reply);
        return lease;
      }
      const waitMs = reply.code === 'DEVICE_BUSY' ? PREPARE_RETRY_MS[attempt] : undefined;
      if (waitMs === undefined) return giveUp(reply.ok ? { ok: false } : reply);
      if (!(await waitFor(waitMs))) break;
    }
    return giveUp();
  }

  function acquire(): Promise<DeviceLease | null> {
    acquiring ??= prepare()
      .catch(giveUp)
      .finally(() => {
        acquiring = null;
      });
    return acquiring;
  }

  async function rescan(): Promise<boolean> {
    const asked = lease;
    if (!asked) return false;
    const reply = await requests.measure(asked);
    if (!reply || lease !== asked) return false;
    const size = screenSizeOf(reply);
    if (!size) {
      if (!reply.ok && !keepsLease(reply)) setLease(null);
      return false;
    }
    lease = { ...asked, ...size };
    takeScreenshot(reply);
    return true;
  }

  async function fail(op: DeviceControlOp, usedLease: DeviceLease, reply: DeviceScreenReply): Promise<false> {
    const isStillHeld = op.kind === 'move' && lease !== null && reply.code !== 'HOLD_ENDED';
    if (isStillHeld) await letGo(usedLease);
    else if (isHoldOp(op)) held = null;
    report(reply);
    return false;
  }

  function applied(op: DeviceControlOp): true {
    if (op.kind === 'move' && held) held = { point: op.point, size: op.size };
    if (op.kind === 'lift') held = null;
    if (!isDisposed) options.onApplied?.();
    return true;
  }

  async function run(op: DeviceControlOp): Promise<boolean> {
    if (op.kind === 'scroll' && !op.dx && !op.dy) return true;
    if ((op.kind === 'move' || op.kind === 'lift') && !held) return true;
    for (let isFirst = true; ; isFirst = false) {
      const hadToWait = lease === null;
      const used = lease ?? (needsControl() ? await acquire() : null);
      if (!used || !needsControl()) return false;
      // The finger was lifted before control was granted. The screen has changed since, so the press is
      // skipped.
      if (op.kind === 'press' && isFirst && hadToWait && queue.some(({ kind }) => kind === 'lift'))
        return true;

      const body = screenBody(op, used);
      if (!body) {
        if (isFirst && (await rescan())) continue;
        if (isHoldOp(op)) await letGo(used);
        report({ ok: false, code: 'DISPLAY_CHANGED' });
        return false;
      }
      if (op.kind === 'press') held = { point: op.point, size: op.size };
      let reply: DeviceScreenReply;
      try {
        reply = await requests.input(body, used);
      } catch (error) {
        if (op.kind === 'lift') held = null;
        else if (isHoldOp(op)) await letGo(used);
        report(error);
        return false;
      }
      if (reply.ok) return applied(op);
      if (!keepsLease(reply) && lease === used) setLease(null);
      if (isFirst && reply.code === 'SESSION_EXPIRED') continue;
      if (isFirst && reply.code === 'DISPLAY_CHANGED' && (await rescan())) continue;
      return fail(op, used, reply);
    }
  }

  async function sendAll() {
    for (;;) {
      const [op, ...others] = queue;
      if (!op) return;
      queue = others;
      current = op;
      const wasApplied = await run(op);
      current = null;
      settle(op, wasApplied);
      // Later inputs were meant for a screen on which the failed input had worked.
      if (!wasApplied) dropQueue();
    }
  }
  function dropQueue() {
    const dropped = queue;
    queue = [];
    for (const op of dropped) settle(op, false);
  }

  function pump() {
    pumping ??= sendAll().finally(() => {
      pumping = null;
      if (queue.length) pump();
      else startIdling();
    });
  }

  async function handBack() {
    const last = lease;
    setLease(null);
    if (last) {
      await letGo(last);
      await requests.release(last);
    }
  }
  function handBackAfter(work: Promise<unknown> | null): Promise<void> {
    const done = work ? work.then(handBack) : handBack();
    handingBack.set(key, done);
    void done.then(() => {
      if (handingBack.get(key) === done) handingBack.delete(key);
    });
    return done;
  }

  const isBusy = () => queue.length > 0 || pumping !== null;
  const stopIdling = () => clearTimeout(idleTimer);
  function startIdling() {
    stopIdling();
    if (lease && !isDisposed && !isBusy()) idleTimer = setTimeout(() => void handBackAfter(null), idleMs());
  }

  return {
    push(op: DeviceControlOp) {
      if (isDisposed) return;
      // A full queue still accepts "lift", so that no mouse button stays down.
      if (queue.length >= MAX_QUEUE && op.kind !== 'lift') return settle(op, false);
      stopIdling();
      queue = queueOp(queue, op);
      pump();
    },
    warm() {
      if (isDisposed || lease || acquiring || pumping) return;
      stopIdling();
      void acquire().then(startIdling);
    },
    rescheduleIdle: startIdling,
    holding: () => lease !== null,
    phase: () => phase,
    async dispose(): Promise<void> {
      if (isDisposed) return;
      isDisposed = true;
      stopIdling();
      // Touches before typed text are still sent, because the text would land elsewhere without them.
      queue = queue.slice(0, queue.findLastIndex(isTyped) + 1);
      if (!needsControl()) endWait();
      await handBackAfter(pumping ?? acquiring);
    },
  };
}

export type DeviceControl = ReturnType<typeof createDeviceControl>;
