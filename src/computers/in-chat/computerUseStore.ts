import { activityOf } from '@/conversations/activity/activityStore';
import { repliesForgotten, replyEvent, turnEnded, turnRunning } from '@/conversations/activity/chatEvents';
import type { EventOf, StreamEvent } from '@/conversations/reply/streamEvents';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';
import { forgetBrowserThumbnail } from '../live-frame/browserThumbnail';
import { forgetKeptFrames } from '../live-frame/keptFrames';
import { resetLocalHandoffs, stepLocalHandoff } from './handoffStore';
import { pointedAt } from './pointer';

export type ComputerFrame = EventOf<'computer_frame'>;
type Screenshot = { readonly image: string; readonly width: number; readonly height: number };

export type ComputerUsePanelState = {
  readonly turnId: string;
  readonly frame: ComputerFrame;
  readonly screenshot: Screenshot | null;
  readonly deviceId: string;
  readonly callIds: readonly string[];
  readonly messageIds: readonly string[];
};

/** Where the assistant clicked last, as a share of the picture's width and height. */
type Pointer = { device: string; source: string; x: number; y: number; at: number };

type ComputerUse = {
  readonly turnId: string;
  readonly hasEnded: boolean;
  readonly panel?: ComputerUsePanelState;
  readonly pointer?: Pointer;
};

const NOTHING: ComputerUse = { turnId: '', hasEnded: false };

const uses = createStore<ReadonlyMap<string, ComputerUse>>(new Map());
const knownOf = (conversationId: string) => uses.get().get(conversationId) ?? NOTHING;

const change = (conversationId: string, next: Partial<ComputerUse>) =>
  uses.set(new Map(uses.get()).set(conversationId, { ...knownOf(conversationId), ...next }));

/** Continues a turn that seemed to have ended, for example because its stream broke. */
function reviveComputerUse(conversationId: string) {
  const { turnId, hasEnded } = knownOf(conversationId);
  const activity = activityOf(conversationId);
  const runningTurn = activity?.isStreaming && (activity.rootUserMessageId || activity.lastUserMessage?.id);
  if (hasEnded && runningTurn === turnId) change(conversationId, { hasEnded: false });
}

export function startComputerUseTurn(conversationId: string, turnId: string) {
  if (!turnId) return;
  if (turnId === knownOf(conversationId).turnId) reviveComputerUse(conversationId);
  else change(conversationId, { turnId, hasEnded: false });
}

/** Screenshots are large and private, so none is kept after the turn. */
function withoutPicture(panel: ComputerUsePanelState): ComputerUsePanelState {
  const { image: _, ...frame } = panel.frame;
  return { ...panel, frame, screenshot: null };
}

export function finishComputerUse(conversationId: string) {
  const { hasEnded, panel } = knownOf(conversationId);
  if (!hasEnded) change(conversationId, { hasEnded: true, panel: panel && withoutPicture(panel) });
}

const sourceOf = ({ source, tool }: ComputerFrame) => source || (tool === 'browser' ? 'browser' : 'screen');

function screenshotOf({ image, width, height }: ComputerFrame): Screenshot | null {
  return image && width && height && width > 0 && height > 0 ? { image, width, height } : null;
}

const withId = (ids: readonly string[] = [], id: string | undefined) =>
  !id || ids.includes(id) ? ids : [...ids, id];

function takeFrame(conversationId: string, frame: ComputerFrame, messageId?: string) {
  const { call_id: callId, tool, device_id, computer, reason, status, action } = frame;
  reviveComputerUse(conversationId);
  const { turnId, hasEnded, panel, pointer } = knownOf(conversationId);
  if (hasEnded || !callId || (tool !== 'computer_use' && tool !== 'browser')) return;

  const previous = panel?.turnId === turnId ? panel : undefined;
  const source = sourceOf(frame);
  const isSameScreen =
    previous && sourceOf(previous.frame) === source && previous.frame.device_id === device_id;
  const screenshot = screenshotOf(frame) ?? (isSameScreen ? previous.screenshot : null);
  const point = screenshot && pointedAt(frame);
  change(conversationId, {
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
  const isWaiting = status ? status === 'waiting_user' : action === 'handoff';
  const handoff = { id: callId, device_id, computer: computer ?? '', reason: reason ?? '' };
  stepLocalHandoff(conversationId, device_id, isWaiting ? handoff : null);
}

export function receiveComputerUseEvent(conversationId: string, event: StreamEvent, messageId?: string) {
  switch (event.type) {
    case 'computer_frame':
      return takeFrame(conversationId, event, messageId);
    case 'done':
    case 'cancelled':
    case 'error':
      return finishComputerUse(conversationId);
  }
}

export function resetComputerUsePanels() {
  uses.set(new Map());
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
  return tools.some((step) => callIds.includes(step.id)) || (!steers?.length && messageIds.includes(id));
}

export function useComputerUse(conversationId: string, reply: Reply) {
  const panel = uses.use((all) => {
    const known = all.get(conversationId)?.panel;
    return known && isShownBy(reply, known) ? known : null;
  });
  const isActive = uses.use((all) => {
    const use = all.get(conversationId);
    // Always false for other replies, so that they don't render again.
    return panel !== null && use?.hasEnded === false && use.panel?.turnId === use.turnId;
  });
  return { panel, isActive };
}

export function lastComputerPointer(conversationId: string, deviceId: string, source: string) {
  const { pointer } = knownOf(conversationId);
  if (pointer?.source !== source || (pointer.device && pointer.device !== deviceId)) return null;
  const { x, y, at } = pointer;
  return { x, y, at };
}
