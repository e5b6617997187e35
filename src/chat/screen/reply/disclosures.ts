/*
 * Connects the open and closed state of a reply's steps, held in `chat.disclosures`, with the
 * props of the step list. A toggle goes through `toggleInPlace`, which supplies a token; the token
 * is stored with the new state, returned as `layoutToken` to the block that was toggled, and
 * handed to the chat's anchor in `onDisclosureLayout`.
 */
import { useCallback } from 'react';
import type { View } from 'react-native';
import { toggleInPlace } from '@/chat/scrolling/toggleInPlace';
import { useChat } from '@/chat/state/ChatContext';
import { setDisclosed } from '@/chat/state/disclosureState';
import type { ToolActivityProps } from '@/render/step-list/ToolActivity';

type DisclosureProps = Pick<
  ToolActivityProps,
  | 'expanded'
  | 'onExpandedChange'
  | 'expandedTools'
  | 'onToolExpandedChange'
  | 'layoutToken'
  | 'onDisclosureLayout'
>;

export function useDisclosure(replyKey: string, slotKey?: string): DisclosureProps {
  const chat = useChat();
  const { disclosures } = chat;
  // Reply 'r1' with slot 's2' gives 'r1::s2'; without a slot the key is just 'r1'.
  const key = slotKey === undefined ? replyKey : `${replyKey}::${slotKey}`;
  const expanded = disclosures.use(({ blocks }) => blocks[key]);
  const expandedTools = disclosures.use(({ steps }) => steps[replyKey]);
  // The store holds one layout entry, so blocks with another key get undefined.
  const layoutToken = disclosures.use(({ layout }) => (layout?.key === key ? layout.token : undefined));

  const onExpandedChange = useCallback(
    (open: boolean, line: View | null) =>
      toggleInPlace(chat, line, (token) => setDisclosed(chat, key, open, token)),
    [chat, key],
  );
  const onToolExpandedChange = useCallback(
    (stepId: string, open: boolean, line: View | null) =>
      toggleInPlace(chat, line, (token) => {
        // Read at the moment of the toggle, not at render, so that choices made in between are
        // kept.
        const before = disclosures.get();
        const steps = { ...before.steps[replyKey], [stepId]: open };
        disclosures.set({ ...before, steps: { ...before.steps, [replyKey]: steps }, layout: { key, token } });
      }),
    [chat, disclosures, key, replyKey],
  );
  const onDisclosureLayout = useCallback(
    (token: unknown) => void chat.disclosureAnchor?.layout(token),
    [chat],
  );
  return {
    expanded,
    onExpandedChange,
    expandedTools: expandedTools ?? NONE_OPEN,
    onToolExpandedChange,
    layoutToken,
    onDisclosureLayout,
  };
}

/**
 * One shared object, so that a reply without choices gets the same reference in each render.
 */
const NONE_OPEN = {};
