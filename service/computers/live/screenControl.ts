/*
 * Lets one holder at a time control a computer, under a lease. A prepare action creates the lease
 * and returns its id, which later actions must send back; each of them restarts the rest period. A
 * release, a takeover or the end of that period closes the lease. Points arrive in screen pixels
 * and are scaled to the picture before the desktop gets them.
 */
import { randomUUID } from 'node:crypto';
import { type Fields, refuse, textOf } from '../../core/http';
import type { LiveComputer } from './desktops';

const REST_MS = 60_000;

const refusal = (code: string) => refuse(409, { code });

/**
 * Works without a lease too, since clearTimeout ignores undefined. The desktop is released as
 * well, so a drag cut short doesn't stay held.
 */
export function endLease(computer: LiveComputer) {
  clearTimeout(computer.lease?.timer);
  computer.lease = null;
  computer.desktop.release();
}

/**
 * Creates a lease, or renews one when given its id. The old timer must go first, or it would end
 * the renewed lease early.
 */
function startLease(computer: LiveComputer, id: string = randomUUID()) {
  clearTimeout(computer.lease?.timer);
  const timer = setTimeout(() => endLease(computer), REST_MS);
  // A waiting lease doesn't keep the process alive.
  timer.unref();
  computer.lease = { id, timer };
  return id;
}

async function shown({ desktop }: LiveComputer, { image }: Fields) {
  const { width, height } = desktop.state().screen;
  // Only an explicit false leaves the picture out; a missing field still draws it.
  const picture = image === false ? null : (await desktop.picture.jpeg()).toString('base64');
  return { ok: true, width, height, ...(picture && { image: `data:image/jpeg;base64,${picture}` }) };
}

/**
 * Converts screen pixels into points of the picture. Refuses points chosen on a picture of another screen
 * size.
 */
function pointsOf({ desktop }: LiveComputer, body: Fields) {
  const { screen } = desktop.state();
  const hasPoint = body.x !== undefined;
  const isSame = body.source_width === screen.width && body.source_height === screen.height;
  if (hasPoint && !isSame) refusal('DISPLAY_CHANGED');
  // With a screen 2000 wide and a picture 1000 wide the scale is 0.5, so x 600 becomes 300. Both
  // axes use it, which relies on equal proportions.
  const scale = desktop.pictureSize().width / screen.width;
  const at = (x: unknown, y: unknown) => ({ x: Number(x) * scale, y: Number(y) * scale });
  return { hasPoint, from: at(body.x, body.y), to: at(body.x2, body.y2) };
}

function act(computer: LiveComputer, body: Fields) {
  const { desktop } = computer;
  const { hasPoint, from, to } = pointsOf(computer, body);
  switch (body.action) {
    case 'click':
      return desktop.click(from);
    case 'double_click':
      desktop.click(from);
      return desktop.click(from);
    case 'right_click':
      return desktop.openMenu(from);
    case 'mouse_down':
      return desktop.press(from);
    case 'mouse_drag':
      // A drag step needs a press that is still held; the end of a lease lets go of it.
      return desktop.state().isHeld ? desktop.move(from) : refusal('HOLD_ENDED');
    case 'mouse_up':
      return desktop.release(from);
    case 'drag':
      desktop.press(from);
      return desktop.release(to);
    case 'scroll':
      // The point is optional here: without one, the scroll happens without a move.
      if (hasPoint) desktop.move(from);
      return desktop.scroll(Number(body.scroll_y ?? 0));
    case 'type':
      return desktop.type(textOf(body.text));
    case 'key':
      return desktop.key(textOf(body.keys));
    default:
      return refuse(422, 'Unknown action');
  }
}

export async function controlScreen(computer: LiveComputer, body: Fields): Promise<Fields> {
  const { lease } = computer;
  if (body.action === 'prepare') {
    if (lease && body.takeover !== true) refusal('HUMAN_CONTROL_ACTIVE');
    // Tested before the old lease ends, so a refused takeover leaves its holder in control.
    if (computer.isBusy) refusal('DEVICE_BUSY');
    if (lease) endLease(computer);
    const id = startLease(computer);
    return { ...(await shown(computer, body)), control_session_id: id };
  }
  if (!lease) return refusal('SESSION_EXPIRED');
  // A lease with another id means that someone else took over, unlike the expired case above.
  if (lease.id !== body.control_session_id) return refusal('HUMAN_CONTROL_ACTIVE');
  if (body.action === 'release') {
    endLease(computer);
    return { ok: true };
  }
  // Renewed before the action runs, so even an action refused afterwards extends the lease.
  startLease(computer, lease.id);
  if (body.action === 'screenshot') return shown(computer, body);
  act(computer, body);
  return { ok: true };
}
