import { api } from '@/api/api';
import type { BrowserControlReply } from '@/api/endpoints/devices/cloudBrowser';
import { askCloudHandback } from '@/computers/in-chat/handoffStore';
import { createTimers } from '@/lib/timers';
import { type ControlChange, createControlCalls } from '../control/controlCalls';
import type { SessionIds, SessionScreen } from './browserSession';
import type { DerivedPage, SessionState } from './pageState';

const MAX_IDLE_MS = 120_000;

type SessionAccess = {
  ids: SessionIds;
  state(): SessionState;
  set(next: Partial<SessionState>): void;
  derivedState(): DerivedPage;
  screen(): SessionScreen;
  isSameUser(): boolean;
  isPageShown(): boolean;
  noteFailure(): void;
  /** Resolves once all input has reached the browser. */
  waitForInput(): Promise<void>;
};

/** Takes control of the browser, and gives it back. */
export function createPageControl(access: SessionAccess) {
  const { ids, state, set, derivedState, screen, isSameUser, isPageShown, noteFailure, waitForInput } =
    access;
  const { chat, app, isForMiniApp } = ids;
  const timers = createTimers<'idle'>();
  let lastActivityAt = 0;
  const calls = createControlCalls(async (change: ControlChange) => {
    // The user's last input must arrive before the assistant continues.
    if (change !== 'taken') await waitForInput();
    if (!isSameUser()) throw new Error('Signed out');
    return api.browserControl(change === 'taken', { app, chat, handback: change === 'handed back' });
  });

  function noteActivity() {
    lastActivityAt = Date.now();
  }
  function endWhenIdle() {
    timers.after('idle', Math.max(0, lastActivityAt + MAX_IDLE_MS - Date.now()), () =>
      Date.now() - lastActivityAt >= MAX_IDLE_MS ? leave() : endWhenIdle(),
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
    if (isForMiniApp || state().isTakenOver || !derivedState().canSend) return;
    screen().hideViewOnlyHint();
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

    // If the assistant had asked for help and its reply can't resume, a message in the chat makes it continue.
    // Only the user's own browser has no `app`.
    const continueInChat = (reply: BrowserControlReply | null) => {
      if (!reply?.asked || reply.resumed || app || !chat || !isSameUser()) return;
      askCloudHandback(chat);
      if (isPageShown()) screen().showChat();
    };
    void calls.sendWithRetries('handed back').then(continueInChat);
  }

  return { noteActivity, takeOver, leave, handBack };
}
