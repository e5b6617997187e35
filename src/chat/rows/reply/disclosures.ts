/*
 * Keeps in the chat what is open in a reply, so the choices outlast the components that show them.
 * `values` holds whole places and `tools` the single steps.
 */
import { useCallback } from 'react';
import { useChat } from '@/chat/ChatContext';
import type { ToolActivityProps } from '@/render/steps/activity/ToolActivity';

type DisclosureProps = Pick<
  ToolActivityProps,
  'expanded' | 'onExpandedChange' | 'expandedTools' | 'onToolExpandedChange'
>;

/** What the user opened of a reply's steps. All places of one reply share the choices for its single steps. */
export function useDisclosure(replyKey: string, slotKey?: string): DisclosureProps {
  const { disclosures } = useChat();
  // The reply "r1" itself is stored under "r1", and its slot "g2" under "r1::g2".
  const key = slotKey === undefined ? replyKey : `${replyKey}::${slotKey}`;
  // Undefined means that the user has not chosen yet, which callers tell apart from false, a place
  // that was closed.
  const expanded = disclosures.use(({ values }) => values[key]);
  const expandedTools = disclosures.use(({ tools }) => tools[replyKey]);

  const onExpandedChange = useCallback(
    (open: boolean) => {
      // The state is read when the user acts, not when the row was drawn, so an earlier change
      // isn't overwritten.
      const before = disclosures.get();
      disclosures.set({ ...before, values: { ...before.values, [key]: open } });
    },
    [disclosures, key],
  );
  const onToolExpandedChange = useCallback(
    (stepId: string, open: boolean) => {
      const before = disclosures.get();
      const steps = { ...before.tools[replyKey], [stepId]: open };
      disclosures.set({ ...before, tools: { ...before.tools, [replyKey]: steps } });
    },
    [disclosures, replyKey],
  );
  return { expanded, onExpandedChange, expandedTools: expandedTools ?? NONE_OPEN, onToolExpandedChange };
}

/**
 * One shared object, so a reply with no choices passes on the same reference at each render.
 */
const NONE_OPEN = {};
