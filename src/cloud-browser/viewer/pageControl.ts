import { api } from '@/api/api';
import type { BrowserControlReply } from '@/api/endpoints/devices/cloudBrowser';
import { askCloudHandback } from '@/computers/in-chat/handoffStore';
import { createTimers } from '@/lib/timers';
import { type ControlChange, createControlCalls } from '../control/controlCalls';
import type { SessionIds, SessionPage } from './browserSession';
import type { PageReading, SessionState } from './pageState';

const IDLE_MS = 120_000;

type ControlSession = {
  ids: SessionIds;
  state(): SessionState;
  set(next: Partial<SessionState>): void;
  read(): PageReading;
  page(): SessionPage;
  isOfUser(): boolean;
  isHere(): boolean;
  noteFailure(): void;
  whenQuiet(): Promise<void>;
};

export function createPageControl(of: ControlSession) {
  const { ids, state, set, read, page, isOfUser, isHere, noteFailure, whenQuiet } = of;
  const { chat, app, isCompact } = ids;
  const timers = createTimers<'idle'>();
  let activeAt = 0;
  const calls = createControlCalls(async (change: ControlChange) => {
    // The user's last input must arrive before the assistant continues.
    if (change !== 'taken') await whenQuiet();
    if (!isOfUser()) throw new Error('Signed out');
    return api.browserControl(change === 'taken', { app, chat, handback: change === 'handed back' });
  });

  function noteActivity() {
    activeAt = Date.now();
  }
  function endWhenIdle() {
    timers.after('idle', Math.max(0, activeAt + IDLE_MS - Date.now()), () =>
      Date.now() - activeAt >= IDLE_MS ? leave() : endWhenIdle(),
    );
  }
  /** Gives up control without telling the assistant to continue. */
  function leave() {
    if (!state().isTakenOver) return;
    timers.stop('idle');
    set({ isTakenOver: false });
    void calls.sendWithRetries('left');
  }

  function takeOver() {
    if (isCompact || state().isTakenOver || !read().canSend) return;
    page().hideViewOnlyHint();
    noteActivity();
    set({ hasFailed: false, isTakenOver: true });
    endWhenIdle();
    const refuse = () => {
      leave();
      noteFailure();
    };
    calls.send('taken').then((reply) => {
      if (reply?.accepted === false) refuse();
    }, refuse);
  }

  function handBack() {
    timers.stop('idle');
    set({ isTakenOver: false, endedHandoff: state().page.handoff_id ?? '', hasFailed: false });

    const goOn = (reply: BrowserControlReply | null) => {
      if (!reply?.asked || reply.resumed || app || !chat || !isOfUser()) return;
      askCloudHandback(chat);
      if (isHere()) page().showChat();
    };
    void calls.sendWithRetries('handed back').then(goOn);
  }

  return { noteActivity, takeOver, leave, handBack };
}
