import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { shouldFocusRemoteInput } from '@/computers/remote-picture/remoteTyping';
import type { BrowserInputEvent } from '../control/inputEvents';
import type { SessionPage } from './browserSession';
import type { PageTouchEvents } from './pageGestures';
import type { PageReading, SessionState } from './pageState';
import { createPageTyping } from './pageTyping';

type InputSession = {
  state(): SessionState;
  set(next: Partial<SessionState>): void;
  read(): PageReading;
  page(): SessionPage;
  learn(news: BrowserState): void;
  noteActivity(): void;
  askForTouch(): void;
  send(event: BrowserInputEvent, more?: { ms: number; hold: number }): void;
};

export function createPageInput(session: InputSession) {
  const { state, set, read, page, learn, noteActivity, askForTouch, send } = session;
  let tappedAt = 0;
  /**
   * Set after a tap or text was lost: further letters might go to the wrong field, so they are refused until
   * the next tap.
   */
  let mustTapFirst = false;
  let last = { inControl: false, mayType: false, hasFocus: false, url: '' };

  const typing = createPageTyping({
    send: (event) => send(event),
    clearField: () => page().clearField(),
  });

  function openTyping() {
    const { canSend, inControl } = read();
    if (!canSend || !inControl || state().context.isKeyboardTaken) return;
    noteActivity();
    typing.reset();
    set({ address: null, isTyping: true });
  }
  function closeTyping() {
    tappedAt = 0;
    set({ isTyping: false, isNoteAway: true });
    page().dismissKeyboard();
  }

  function discardTyping() {
    page().clearField();
    page().hintViewOnly();
  }

  function refuseTyping() {
    noteActivity();
    typing.reset();
    askForTouch();
  }

  const typingEvents = {
    onTypingChange(text: string) {
      if (!read().inControl) return text ? discardTyping() : undefined;
      if (mustTapFirst) return text ? refuseTyping() : undefined;
      noteActivity();
      typing.setTyped(text);
      if (read().mayType) typing.catchUp();
    },
    onTypingKey(key: string) {
      if (key !== 'Backspace' || !read().mayType) return;
      if (mustTapFirst) return refuseTyping();
      noteActivity();
      typing.backspace();
    },
    onTypingSubmit(text: string) {
      if (!read().inControl) return discardTyping();
      if (!read().mayType) return;
      if (mustTapFirst) return refuseTyping();
      noteActivity();
      typing.submit(text);
    },
    onKeyboardHidden() {
      if (state().isTyping && !read().keyboardMayStayOpen) closeTyping();
    },
  };

  const touchEvents: PageTouchEvents = {
    onPress() {
      const { isCompact, isTyping } = state();
      if (isCompact && isTyping) {
        closeTyping();
        return false;
      }
      noteActivity();
      typing.reset();
      // On the web, the focus is still on the button pressed last.
      page().focusField();
      tappedAt = Date.now();
      learn({ editable_focused: false });
      set({ isNoteAway: true, address: null });
      return true;
    },
    onInput(event, more) {
      if (!read().mayTouch) return;
      noteActivity();
      if (event.t === 'click') tappedAt = Date.now();
      if (event.t === 'click' || event.t === 'down') mustTapFirst = false;
      send(event, more);
    },
    onLift: (event) => send(event),
    onViewTap: () => page().hintViewOnly(),
  };

  return {
    unsent: typing.unsent,
    openTyping,
    closeTyping,
    typingEvents,
    touchEvents,
    /**
     * An unknown part of the text has arrived, and sending the rest could reverse its meaning: "don't pay"
     * would become "pay".
     */
    loseInput() {
      mustTapFirst = true;
      typing.reset();
    },

    reconcile() {
      const { inControl, mayType, keyboardMayStayOpen } = read();
      const { isCompact, isTyping, context, page: shown } = state();
      const hasFocus = shown.editable_focused === true;
      const before = last;
      last = { inControl, mayType, hasFocus, url: shown.url ?? '' };
      // A new web page sets its own focus, so typing may continue without a tap.
      if (!inControl || last.url !== before.url) mustTapFirst = false;

      if (before.inControl && !inControl) {
        typing.reset();
        set({ address: null });
      }
      if (mayType && !before.mayType) typing.catchUp();

      // The keyboard stays open when the phone is turned to landscape.
      if (keyboardMayStayOpen) set({ isTyping: inControl });
      else if (isTyping && (!inControl || !context.isVisible || context.isKeyboardTaken)) closeTyping();
      if (!isCompact || hasFocus === before.hasFocus) return;
      if (!hasFocus && isTyping) closeTyping();
      if (hasFocus && !isTyping && shouldFocusRemoteInput(hasFocus, tappedAt)) openTyping();
    },
  };
}
