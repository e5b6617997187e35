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
  onKeep: (state: AskFormState) => void;
  send: (answers: string[][]) => Promise<unknown>;
};

export function useAskForm(items: readonly AskItem[], { saved, onKeep, send }: AskFormOptions) {
  const restored = fitsQuestions(saved, items.length);
  const [state, setState] = useState(() => (restored ? saved : emptyForm(items.length)));
  const [typing, setTyping] = useState(false);
  const [otherOpen, setOtherOpen] = useState(false);
  const [sending, setSending] = useState(false);
  const next = useRef<ReturnType<typeof setTimeout>>(undefined);
  const last = items.length - 1;
  const at = Math.max(0, Math.min(state.step, last));

  const keep = useEffectEvent(onKeep);
  useEffect(() => keep(state), [state]);
  useEffect(() => () => clearTimeout(next.current), []);

  const leaveOther = () => {
    if (typing) keyboard.dismiss();
    setTyping(false);
    setOtherOpen(false);
  };
  const goTo = (step: number, from = state) => {
    clearTimeout(next.current);
    leaveOther();
    setState({ ...from, step: Math.max(0, Math.min(step, last)) });
  };
  const submit = async (final: AskFormState) => {
    clearTimeout(next.current);
    if (typing) keyboard.dismiss();
    setSending(true);
    // `send` reports its own failures; the answers stay in the form for another try.
    await send(allAnswers(items, final)).catch(() => {});
    setSending(false);
  };

  return {
    at,
    last,
    restored,
    sending,
    draft: draftAt(state, at),
    otherOpen: otherOpen || draftAt(state, at).other !== '',
    change: (draft: AskDraft) => setState((now) => withDraft(now, at, draft)),
    nextSoon() {
      if (typing) keyboard.dismiss();
      clearTimeout(next.current);
      if (at === last) return;
      next.current = setTimeout(() => {
        setTyping(false);
        setOtherOpen(false);
        setState((now) => (now.step === at ? { ...now, step: at + 1 } : now));
      }, NEXT_QUESTION_MS);
    },
    back: () => goTo(at - 1),
    forward: () => (at === last ? submit(state) : goTo(at + 1)),
    skip() {
      const skipped = skipAt(state, at);
      if (at < last) return goTo(at + 1, skipped);
      setState(skipped);
      return submit(skipped);
    },
    openOther: () => setOtherOpen(true),
    focusOther: () => setTyping(true),
    blurOther() {
      setTyping(false);
      if (!draftAt(state, at).other.trim()) setOtherOpen(false);
    },
  };
}
