/*
 * Runs a form that asks its questions one at a time. The state holds the step and the drafts; each
 * change to it is reported through `onDraftChange`, so the caller can keep it and pass it back as
 * `saved`. Moving on happens at once through `goTo` or after a short pause through a timer, and
 * going forward from the last question sends all answers. Whatever moves or sends by hand first
 * stops the timer, so that it can't move the form a second time.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { keyboard } from '@/platform/screen/keyboard';
import {
  type AskDraft,
  type AskFormState,
  allAnswers,
  draftAt,
  emptyForm,
  fitsQuestions,
  skipAt,
  withDraft,
} from './askDrafts';
import type { AskItem } from './askRecords';

const NEXT_QUESTION_MS = 220;

type AskFormOptions = {
  saved?: AskFormState;
  onDraftChange: (state: AskFormState) => void;
  send: (answers: string[][]) => Promise<unknown>;
};

export function useAskForm(items: readonly AskItem[], { saved, onDraftChange, send }: AskFormOptions) {
  const restored = fitsQuestions(saved, items.length);
  // Read on the first render only; a later change of `saved` doesn't reset the form.
  const [state, setState] = useState(() => (restored ? saved : emptyForm(items.length)));
  // "Other" is the field for an answer in the user's own words.
  const [otherFocused, setOtherFocused] = useState(false);
  const [otherOpen, setOtherOpen] = useState(false);
  const [sending, setSending] = useState(false);
  const nextTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const lastIndex = items.length - 1;
  // A saved step may lie outside the questions, so it is brought into range. Without any questions
  // the index is 0, not -1.
  const currentIndex = Math.max(0, Math.min(state.step, lastIndex));

  // The effect below calls the newest callback without depending on it, so a new function from the
  // parent causes no extra report.
  const reportDraft = useEffectEvent(onDraftChange);
  // Runs after the first render too, so the starting state is reported as well.
  useEffect(() => reportDraft(state), [state]);
  useEffect(() => () => clearTimeout(nextTimer.current), []);

  const leaveOther = () => {
    if (otherFocused) keyboard.dismiss();
    setOtherFocused(false);
    setOtherOpen(false);
  };
  // `from` lets `skip` hand over a state that already has its new draft; `state` would still be
  // the old one during this render.
  const goTo = (step: number, from = state) => {
    clearTimeout(nextTimer.current);
    leaveOther();
    setState({ ...from, step: Math.max(0, Math.min(step, lastIndex)) });
  };
  // Takes the state as an argument, because a `setState` just before the call doesn't change
  // `state` here.
  const submit = async (final: AskFormState) => {
    clearTimeout(nextTimer.current);
    if (otherFocused) keyboard.dismiss();
    setSending(true);
    // `send` reports its own failures; the answers stay in the form for another try.
    await send(allAnswers(items, final)).catch(() => {});
    setSending(false);
  };

  return {
    currentIndex,
    lastIndex,
    restored,
    sending,
    draft: draftAt(state, currentIndex),
    otherOpen: otherOpen || draftAt(state, currentIndex).other !== '',
    change: (draft: AskDraft) => setState((now) => withDraft(now, currentIndex, draft)),
    goToNextSoon() {
      if (otherFocused) keyboard.dismiss();
      clearTimeout(nextTimer.current);
      // The last question has no next one, and picking an option there doesn't send the form.
      if (currentIndex === lastIndex) return;
      nextTimer.current = setTimeout(() => {
        setOtherFocused(false);
        setOtherOpen(false);
        // Moves only if the user is still on the question where the timer started. Building on
        // `now` keeps drafts changed during the pause.
        setState((now) => (now.step === currentIndex ? { ...now, step: currentIndex + 1 } : now));
      }, NEXT_QUESTION_MS);
    },
    back: () => goTo(currentIndex - 1),
    forward: () => (currentIndex === lastIndex ? submit(state) : goTo(currentIndex + 1)),
    skip() {
      const skipped = skipAt(state, currentIndex);
      if (currentIndex < lastIndex) return goTo(currentIndex + 1, skipped);
      // Stores the skip as well as sending it, so it is still in the form if sending fails.
      setState(skipped);
      return submit(skipped);
    },
    openOther: () => setOtherOpen(true),
    focusOther: () => setOtherFocused(true),
    blurOther() {
      setOtherFocused(false);
      if (!draftAt(state, currentIndex).other.trim()) setOtherOpen(false);
    },
  };
}
