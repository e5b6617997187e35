import { pause } from '@/lib/pause';
import { type DeviceControlOp, MAX_QUEUE, MAX_TYPING_QUEUE, queueOp } from './controlQueue';
import {
  type DeviceLease,
  type DeviceScreenReply,
  screenBody,
  screenSizeOf,
  screenshotOf,
} from './screenActions';
import {
  createScreenRequests,
  type HeldButton,
  type HoldOp,
  keepsLease,
  type SendToScreen,
} from './screenRequests';

/** Waits between attempts to get control, while the assistant finishes its current action. */
const PREPARE_RETRY_MS: readonly number[] = [400, 700, 1000, 1300, 1600, 2000];
const IDLE_RELEASE_MS = 45_000;
const IDLE_RELEASE_WHILE_AI_MS = 15_000;
/** The next control waits at most this long until the computer has released the last one. */
const MAX_HAND_BACK_MS = 4000;

export const idleReleaseMs = (isAiRunning: boolean) =>
  isAiRunning ? IDLE_RELEASE_WHILE_AI_MS : IDLE_RELEASE_MS;

/** "waiting": the assistant is finishing its current action. */
export type ControlPhase = 'idle' | 'connecting' | 'waiting' | 'ready';
type Screenshot = NonNullable<ReturnType<typeof screenshotOf>>;

export type DeviceControlOptions = {
  /** Names the user and the computer. */
  key: string;
  send: SendToScreen;
  /** Without input for this long, control is given back. */
  idleMs: () => number;
  /** False while a live picture shows the screen, so that no screenshots are needed. */
  wantsImage?: () => boolean;
  onPhase?: (phase: ControlPhase) => void;
  /** Called when the computer has granted control, and when control has ended. */
  onLease?: (isHolding: boolean) => void;
  onFailure?: (failure: unknown) => void;
  /** Called once for each input, also if it was dropped. */
  onSettled?: (op: DeviceControlOp, wasApplied: boolean) => void;
  onApplied?: () => void;
  onScreenshot?: (screenshot: Screenshot) => void;
};

const isHoldOp = (op: DeviceControlOp): op is HoldOp =>
  op.kind === 'press' || op.kind === 'move' || op.kind === 'lift';

const isTypingOp = ({ kind }: DeviceControlOp) => kind === 'type' || kind === 'key';

/** Releases of control that are still running, by `key`. The next control waits for them. */
const runningHandBacks = new Map<string, Promise<void>>();

/**
 * Controls a linked computer from the first touch until control is given back. The computer grants control as a
 * lease, which each input must name. Each input is sent after the response to the one before.
 */
export function createDeviceControl(options: DeviceControlOptions) {
  const { key, idleMs } = options;
  const requests = createScreenRequests(options.send, options.wantsImage);
  let queue: readonly DeviceControlOp[] = [];
  let lease: DeviceLease | null = null;
  let acquisition: Promise<DeviceLease | null> | null = null;
  /** Where the pointer is while the mouse button is held down. */
  let heldButton: HeldButton | null = null;
  let phase: ControlPhase = 'idle';
  let sending: Promise<void> | null = null;
  let currentOp: DeviceControlOp | null = null;
  let isDisposed = false;
  let idleTimer: ReturnType<typeof setTimeout> | undefined;
  let cancelRetry = () => {};

  /** After `dispose`, control is kept until the last typed text has been sent. */
  const needsControl = () =>
    !isDisposed || (currentOp !== null && (isTypingOp(currentOp) || queue.length > 0));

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
  const reportFailure = (failure: unknown) => {
    if (!isDisposed) options.onFailure?.(failure);
  };
  const reportSettled = (op: DeviceControlOp, wasApplied: boolean) => {
    if (!isDisposed) options.onSettled?.(op, wasApplied);
  };
  function reportScreenshot(reply: DeviceScreenReply) {
    const screenshot = screenshotOf(reply);
    if (screenshot && !isDisposed) options.onScreenshot?.(screenshot);
  }

  async function releaseButton(usedLease: DeviceLease) {
    const pointer = heldButton;
    heldButton = null;
    await requests.lift(usedLease, pointer);
  }
  /** Resolves to false if the wait was cancelled. */
  function waitBeforeRetry(ms: number): Promise<boolean> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => resolve(true), ms);
      cancelRetry = () => {
        clearTimeout(timer);
        resolve(false);
      };
    });
  }

  const failToAcquire = (failure?: unknown) => {
    setPhase('idle');
    if (failure !== undefined) reportFailure(failure);
    return null;
  };

  /** Asks for control until the computer grants or refuses it, or nobody needs it any more. */
  async function prepare(): Promise<DeviceLease | null> {
    // After `dispose`, `runningHandBacks` holds this control's own release, which waits for this call to end.
    const earlierHandBack = isDisposed ? undefined : runningHandBacks.get(key);
    if (earlierHandBack) await Promise.race([earlierHandBack, pause(MAX_HAND_BACK_MS)]);
    for (let attempt = 0; needsControl(); attempt += 1) {
      setPhase(attempt ? 'waiting' : 'connecting');
      const reply = await requests.prepare();
      const id = reply.ok ? reply.control_session_id : null;
      const size = screenSizeOf(reply);
      if (!needsControl() || (reply.ok && !size)) {
        if (id) await requests.release({ id, width: 0, height: 0 });
        return needsControl() ? failToAcquire({ ok: false, code: 'NO_IMAGE' }) : failToAcquire();
      }
      if (id && size) {
        setLease({ id, ...size });
        reportScreenshot(reply);
        return lease;
      }
      const waitMs = reply.code === 'DEVICE_BUSY' ? PREPARE_RETRY_MS[attempt] : undefined;
      if (waitMs === undefined) return failToAcquire(reply.ok ? { ok: false } : reply);
      if (!(await waitBeforeRetry(waitMs))) break;
    }
    return failToAcquire();
  }

  function acquire(): Promise<DeviceLease | null> {
    acquisition ??= prepare()
      .catch(failToAcquire)
      .finally(() => {
        acquisition = null;
      });
    return acquisition;
  }

  /** Call when the computer's screen has changed. Returns whether its new size is known. */
  async function rescan(): Promise<boolean> {
    const usedLease = lease;
    if (!usedLease) return false;
    const reply = await requests.measure(usedLease);
    if (!reply || lease !== usedLease) return false;
    const size = screenSizeOf(reply);
    if (!size) {
      if (!reply.ok && !keepsLease(reply)) setLease(null);
      return false;
    }
    lease = { ...usedLease, ...size };
    reportScreenshot(reply);
    return true;
  }

  /** Returns false, as the input wasn't applied. */
  async function handleRefusal(
    op: DeviceControlOp,
    usedLease: DeviceLease,
    reply: DeviceScreenReply,
  ): Promise<false> {
    const isStillHeld = op.kind === 'move' && lease !== null && reply.code !== 'HOLD_ENDED';
    if (isStillHeld) await releaseButton(usedLease);
    else if (isHoldOp(op)) heldButton = null;
    reportFailure(reply);
    return false;
  }

  function handleApplied(op: DeviceControlOp): true {
    if (op.kind === 'move' && heldButton) heldButton = { point: op.point, size: op.size };
    if (op.kind === 'lift') heldButton = null;
    if (!isDisposed) options.onApplied?.();
    return true;
  }

  /** Returns false if the input was lost. One that had become pointless counts as applied. */
  async function sendOp(op: DeviceControlOp): Promise<boolean> {
    if (op.kind === 'scroll' && !op.dx && !op.dy) return true;
    if ((op.kind === 'move' || op.kind === 'lift') && !heldButton) return true;
    for (let isFirstTry = true; ; isFirstTry = false) {
      const hadToWait = lease === null;
      const usedLease = lease ?? (needsControl() ? await acquire() : null);
      if (!usedLease || !needsControl()) return false;
      const wasLiftedMeanwhile = isFirstTry && hadToWait && queue.some(({ kind }) => kind === 'lift');
      // The screen may have changed since the finger was lifted, so the press is skipped.
      if (op.kind === 'press' && wasLiftedMeanwhile) return true;

      const body = screenBody(op, usedLease);
      if (!body) {
        if (isFirstTry && (await rescan())) continue;
        if (isHoldOp(op)) await releaseButton(usedLease);
        reportFailure({ ok: false, code: 'DISPLAY_CHANGED' });
        return false;
      }
      if (op.kind === 'press') heldButton = { point: op.point, size: op.size };
      let reply: DeviceScreenReply;
      try {
        reply = await requests.input(body, usedLease);
      } catch (error) {
        if (op.kind === 'lift') heldButton = null;
        else if (isHoldOp(op)) await releaseButton(usedLease);
        reportFailure(error);
        return false;
      }
      if (reply.ok) return handleApplied(op);
      if (!keepsLease(reply) && lease === usedLease) setLease(null);
      if (isFirstTry && reply.code === 'SESSION_EXPIRED') continue;
      if (isFirstTry && reply.code === 'DISPLAY_CHANGED' && (await rescan())) continue;
      return handleRefusal(op, usedLease, reply);
    }
  }

  async function sendAll() {
    for (;;) {
      const [op, ...others] = queue;
      if (!op) return;
      queue = others;
      currentOp = op;
      const wasApplied = await sendOp(op);
      currentOp = null;
      reportSettled(op, wasApplied);
      // Later inputs were meant for a screen on which the failed input had worked.
      if (!wasApplied) dropQueue();
    }
  }
  function dropQueue() {
    const dropped = queue;
    queue = [];
    for (const op of dropped) reportSettled(op, false);
  }

  function startSending() {
    sending ??= sendAll().finally(() => {
      sending = null;
      if (queue.length) startSending();
      else startIdling();
    });
  }

  async function handBack() {
    const lastLease = lease;
    setLease(null);
    if (lastLease) {
      await releaseButton(lastLease);
      await requests.release(lastLease);
    }
  }
  function handBackAfter(runningWork: Promise<unknown> | null): Promise<void> {
    const handBackDone = runningWork ? runningWork.then(handBack) : handBack();
    runningHandBacks.set(key, handBackDone);
    void handBackDone.then(() => {
      if (runningHandBacks.get(key) === handBackDone) runningHandBacks.delete(key);
    });
    return handBackDone;
  }

  const isBusy = () => queue.length > 0 || sending !== null;
  const stopIdling = () => clearTimeout(idleTimer);
  function startIdling() {
    stopIdling();
    if (lease && !isDisposed && !isBusy()) idleTimer = setTimeout(() => void handBackAfter(null), idleMs());
  }

  return {
    push(op: DeviceControlOp) {
      if (isDisposed) return;
      // Counted apart, so that the keys that delete a long text don't keep out the next tap.
      const isTyping = isTypingOp(op);
      const waiting = queue.filter((earlier) => isTypingOp(earlier) === isTyping).length;
      const isFull = waiting >= (isTyping ? MAX_TYPING_QUEUE : MAX_QUEUE);
      // A full queue still accepts "lift", so that no mouse button stays down.
      if (isFull && op.kind !== 'lift') return reportSettled(op, false);
      stopIdling();
      queue = queueOp(queue, op);
      startSending();
    },
    /** Gets control before the first input. */
    warm() {
      if (isDisposed || lease || acquisition || sending) return;
      stopIdling();
      void acquire().then(startIdling);
    },
    /** Call when `idleMs` returns another time, or when the user does something that isn't sent. */
    rescheduleIdle: startIdling,
    holding: () => lease !== null,
    /** Whether inputs wait until the computer has answered an earlier one. */
    isBehind: () => queue.length > 0,
    phase: () => phase,
    /** Resolves once control was given back. */
    async dispose(): Promise<void> {
      if (isDisposed) return;
      isDisposed = true;
      stopIdling();
      // Touches before typed text are still sent, because the text would land elsewhere without them.
      queue = queue.slice(0, queue.findLastIndex(isTypingOp) + 1);
      if (!needsControl()) cancelRetry();
      await handBackAfter(sending ?? acquisition);
    },
  };
}

export type DeviceControl = ReturnType<typeof createDeviceControl>;
