/*
 * Lets a step list read and change which of its parts are open. Reading subscribes to single
 * values of `chat.disclosures`; writing happens in the callback given to `toggleInPlace`, so that
 * the new state and the layout token enter the store together. The list later reports that token
 * through `onDisclosureLayout`, which does nothing if the chat has no anchor.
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

/**
 * Which steps of a reply are open. Kept in the chat, because rows are unmounted while scrolling. `slotKey`
 * names a group of steps within the text.
 */
export function useDisclosure(replyKey: string, slotKey?: string): DisclosureProps {
  const chat = useChat();
  const { disclosures } = chat;
  const key = slotKey === undefined ? replyKey : `${replyKey}::${slotKey}`;
  const expanded = disclosures.use(({ blocks }) => blocks[key]);
  // Single steps are stored per reply and not per slot: the slots 'r1::a' and 'r1::b' both read
  // `steps['r1']`, where the step id tells the entries apart.
  const expandedTools = disclosures.use(({ steps }) => steps[replyKey]);
  const layoutToken = disclosures.use(({ layout }) => (layout?.key === key ? layout.token : undefined));

  const onExpandedChange = useCallback(
    (open: boolean, header: View | null) =>
      toggleInPlace(chat, header, (token) => setDisclosed(chat, key, open, token)),
    [chat, key],
  );
  const onToolExpandedChange = useCallback(
    (stepId: string, open: boolean, header: View | null) =>
      toggleInPlace(chat, header, (token) => {
        const before = disclosures.get();
        // Copies each level and replaces one step's entry, so the other steps and replies keep
        // their state. Closing stores false and doesn't remove the entry.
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
    expandedTools: expandedTools ?? NO_CHOICES,
    onToolExpandedChange,
    layoutToken,
    onDisclosureLayout,
  };
}

/**
 * Kept outside the hook, because a new `{}` in each render would look like a changed prop.
 */
const NO_CHOICES = {};
