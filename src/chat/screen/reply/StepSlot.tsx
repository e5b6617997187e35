/*
 * Draws one slot of a reply in one of two ways: a slot with `drawCards` draws its own cards, any
 * other shows its steps as a list, followed by the settled sign-in requests that belong to them.
 * Whether a list is open is kept under the reply's key joined with the group's key, so two lists
 * of one reply open independently.
 */
import { View } from 'react-native';
import { type DetailsHandle, ToolActivity } from '@/render/step-list/ToolActivity';
import type { ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { StepSignIns } from './ReplySignIns';
import type { StepSlotEntry } from './stepCards';
import { useDisclosure } from './useDisclosure';

type StepsProps = {
  replyKey: string;
  group: ToolRowGroup;
  streaming: boolean;
  details: DetailsHandle | null;
};

const Steps = ({ replyKey, group, streaming, details }: StepsProps) => (
  <ToolActivity
    tools={group.tools}
    streaming={streaming}
    details={details}
    {...useDisclosure(replyKey, group.key)}
  />
);

/**
 * `group` is left out because it comes from the slot.
 */
type StepSlotProps = Omit<StepsProps, 'group'> & { slot: StepSlotEntry; rowId: string; replyId: string };

/** Steps or cards at the place in a reply's text where they happened. */
export function StepSlot({ slot: { group, drawCards }, rowId, replyId, ...steps }: StepSlotProps) {
  if (drawCards) return <View>{drawCards({ rowId, replyId })}</View>;
  return (
    <View>
      <Steps group={group} {...steps} />
      <StepSignIns group={group} rowId={rowId} />
    </View>
  );
}
