import { activityOf } from '@/conversations/activity/activityStore';
import { repliesForgotten, replyEvent, turnEnded, turnRunning } from '@/conversations/activity/chatEvents';
import type { EventOf, StreamEvent } from '@/conversations/reply/streamEvents';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';
import { forgetBrowserThumbnail } from '../live-frame/browserThumbnail';
import { forgetKeptFrames } from '../live-frame/keptFrames';
import { resetLocalHandoffs, stepLocalHandoff } from './handoffStore';
import { pointerEnd } from './pointer';

export type ComputerFrame = EventOf<'computer_frame'>;
type Screenshot = { readonly image: string; readonly width: number; readonly height: number };

export type ComputerUsePanelState = {
  readonly turnId: string;
  /** The newest step on the computer. */
  readonly frame: ComputerFrame;
  readonly screenshot: Screenshot | null;
  readonly deviceId: string;
  /** Ids of the turn's tool steps on the computer, and of the replies to which they belong. */
  readonly callIds: readonly string[];
  readonly messageIds: readonly string[];
};

/**
 * Where the assistant clicked last: `x` and `y` are shares of the picture's width and height, `source` is "screen"
 * or "browser".
 */
type Pointer = { device: string; source: string; x: number; y: number; at: number };

/** What the assistant does on linked computers in a chat's newest turn. */
type ComputerUse = {
  readonly turnId: string;
  readonly hasEnded: boolean;
  readonly panel?: ComputerUsePanelState;
  readonly pointer?: Pointer;
};

const NO_USE: ComputerUse = { turnId: '', hasEnded: false };

const computerUses = createStore<ReadonlyMap<string, ComputerUse>>(new Map());
const computerUseOf = (conversationId: string) => computerUses.get().get(conversationId) ?? NO_USE;

const update = (conversationId: string, next: Partial<ComputerUse>) =>
  computerUses.set(
    new Map(computerUses.get()).set(conversationId, { ...computerUseOf(conversationId), ...next }),
  );

/** Continues a turn that seemed to have ended, for example because its stream broke. */
function reviveComputerUse(conversationId: string) {
  const { turnId, hasEnded } = computerUseOf(conversationId);
  const activity = activityOf(conversationId);
  const runningTurn = activity?.isStreaming && (activity.rootUserMessageId || activity.lastUserMessage?.id);
  if (hasEnded && runningTurn === turnId) update(conversationId, { hasEnded: false });
}

export function startComputerUseTurn(conversationId: string, turnId: string) {
  if (!turnId) return;
  if (turnId === computerUseOf(conversationId).turnId) reviveComputerUse(conversationId);
  else update(conversationId, { turnId, hasEnded: false });
}

/** Screenshots are large and private, so none is kept after the turn. */
function withoutPicture(panel: ComputerUsePanelState): ComputerUsePanelState {
  const { image: _, ...frame } = panel.frame;
  return { ...panel, frame, screenshot: null };
}

export function finishComputerUse(conversationId: string) {
  const { hasEnded, panel } = computerUseOf(conversationId);
  if (!hasEnded) update(conversationId, { hasEnded: true, panel: panel && withoutPicture(panel) });
}

const sourceOf = ({ source, tool }: ComputerFrame) => source || (tool === 'browser' ? 'browser' : 'screen');

function screenshotOf({ image, width, height }: ComputerFrame): Screenshot | null {
  return image && width && height && width > 0 && height > 0 ? { image, width, height } : null;
}

const withId = (ids: readonly string[] = [], id: string | undefined) =>
  !id || ids.includes(id) ? ids : [...ids, id];

function handleFrame(conversationId: string, frame: ComputerFrame, messageId?: string) {
  const { call_id: callId, tool, device_id, computer, reason, status, action } = frame;
  reviveComputerUse(conversationId);
  const { turnId, hasEnded, panel, pointer } = computerUseOf(conversationId);
  if (hasEnded || !callId || (tool !== 'computer_use' && tool !== 'browser')) return;

  const previous = panel?.turnId === turnId ? panel : undefined;
  const source = sourceOf(frame);
  const isSameScreen =
    previous && sourceOf(previous.frame) === source && previous.frame.device_id === device_id;
  const screenshot = screenshotOf(frame) ?? (isSameScreen ? previous.screenshot : null);
  const point = screenshot && pointerEnd(frame);
  update(conversationId, {
    panel: {
      turnId,
      frame,
      screenshot,
      deviceId: device_id || previous?.deviceId || '',
      callIds: withId(previous?.callIds, callId),
      messageIds: withId(previous?.messageIds, messageId),
    },
    pointer: point
      ? {
          device: device_id ?? '',
          source,
          x: point.x / screenshot.width,
          y: point.y / screenshot.height,
          at: Date.now(),
        }
      : pointer,
  });

  if (!device_id) return;
  const needsUser = status ? status === 'waiting_user' : action === 'handoff';
  const handoff = { id: callId, device_id, computer: computer ?? '', reason: reason ?? '' };
  stepLocalHandoff(conversationId, device_id, needsUser ? handoff : null);
}

export function receiveComputerUseEvent(conversationId: string, event: StreamEvent, messageId?: string) {
  switch (event.type) {
    case 'computer_frame':
      return handleFrame(conversationId, event, messageId);
    case 'done':
    case 'cancelled':
    case 'error':
      return finishComputerUse(conversationId);
  }
}

export function resetComputerUsePanels() {
  computerUses.set(new Map());
  forgetKeptFrames();
  forgetBrowserThumbnail();
  resetLocalHandoffs();
}

/** Listens to all replies, because a chat may be opened while the assistant is already working. */
export function followComputerUse() {
  turnRunning.subscribe(startComputerUseTurn);
  turnEnded.subscribe(finishComputerUse);
  replyEvent.subscribe(receiveComputerUseEvent);
  repliesForgotten.subscribe(resetComputerUsePanels);
}

type Reply = Pick<ChatRow, 'id' | 'tools' | 'steers' | 'segmentOf'>;

/**
 * Messages sent into a running reply split that reply into parts. Only the part with the newest tool step
 * shows the computer.
 */
function isShownBy({ id, tools = [], steers, segmentOf }: Reply, panel: ComputerUsePanelState): boolean {
  const { frame, callIds, messageIds } = panel;
  if (segmentOf) return tools.some((step) => step.id === frame.call_id);
  // The last part: if it has any step on the computer, it has the newest one.
  return tools.some((step) => callIds.includes(step.id)) || (!steers?.length && messageIds.includes(id));
}

export function useComputerUse(conversationId: string, reply: Reply) {
  const panel = computerUses.use((all) => {
    const panelOfChat = all.get(conversationId)?.panel;
    return panelOfChat && isShownBy(reply, panelOfChat) ? panelOfChat : null;
  });
  const isActive = computerUses.use((all) => {
    const computerUse = all.get(conversationId);
    // Always false for other replies, so that they don't render again.
    return (
      panel !== null && computerUse?.hasEnded === false && computerUse.panel?.turnId === computerUse.turnId
    );
  });
  return { panel, isActive };
}

/** Null if the assistant hasn't clicked on this computer in the newest turn. */
export function lastComputerPointer(conversationId: string, deviceId: string, source: string) {
  const { pointer } = computerUseOf(conversationId);
  if (pointer?.source !== source || (pointer.device && pointer.device !== deviceId)) return null;
  const { x, y, at } = pointer;
  return { x, y, at };
}
