import type { PlacedSteps } from '@/chat/transcript/placedSteps';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { leftOutCards, STEP_CARDS, type StepSlotEntry } from './stepCards';

/** The steps and cards that are shown within the text of a reply, in their order. */
export const stepSlots = (row: ChatRow, { groups }: PlacedSteps): readonly StepSlotEntry[] =>
  [
    ...groups.map((group): StepSlotEntry => ({ group })),
    ...[...Object.values(STEP_CARDS), leftOutCards].flatMap((slotsOf) => slotsOf(row)),
  ].sort((a, b) => a.group.offset - b.group.offset);
