/*
 * Draws what stands at one place in a reply's text. Without cards and questions, that is the
 * group's steps with their sign-ins below. Otherwise only the cards and then the questions are
 * drawn, and the group's steps are not.
 */
import { View } from 'react-native';
import { StepAsk } from '@/chat/asks/ReplyAsk';
import { UICard } from '@/render/cards/interface-cards/UICard';
import { type DetailsHandle, ToolActivity } from '@/render/steps/activity/ToolActivity';
import type { ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { useDisclosure } from './disclosures';
import { StepSignIns } from './ReplySignIns';
import type { StepSlotEntry } from './stepSlots';

type StepsProps = {
  replyKey: string;
  group: ToolRowGroup;
  streaming: boolean;
  details: DetailsHandle | null;
};

/**
 * The group's key goes along so that opening this group leaves the other groups of the reply as
 * they are.
 */
const Steps = ({ replyKey, group, streaming, details }: StepsProps) => (
  <ToolActivity
    tools={group.tools}
    streaming={streaming}
    details={details}
    {...useDisclosure(replyKey, group.key)}
  />
);

type StepSlotProps = Omit<StepsProps, 'group'> & { slot: StepSlotEntry; rowId: string; replyId: string };

/** Steps, calculators or questions inside the text of a reply. */
export function StepSlot({ slot: { group, cards, asks }, rowId, replyId, ...steps }: StepSlotProps) {
  // What counts is whether the lists are present, not whether they have entries: an empty `cards`
  // list skips the steps too.
  if (!cards && !asks) {
    return (
      <View>
        <Steps group={group} {...steps} />
        <StepSignIns group={group} rowId={rowId} />
      </View>
    );
  }
  // A card's id is prefixed with that of its reply, as in "r1:c2", so equal ids in two replies
  // stay apart. Questions are given the row's id instead.
  return (
    <View>
      {cards?.map(({ id, card }) => (
        <UICard key={id} card={card} cardId={`${replyId}:${id}`} />
      ))}
      {asks?.map((record) => (
        <StepAsk key={record.id} record={record} replyId={rowId} />
      ))}
    </View>
  );
}
