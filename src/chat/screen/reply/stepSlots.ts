import type { PlacedSteps } from '@/chat/transcript/placedSteps';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { STEP_CARDS, type StepSlotEntry, unloadedCards } from './stepCards';

/** The steps and cards that are shown within the text of a reply, in their order. */
export const stepSlots = (row: ChatRow, { groups }: PlacedSteps): readonly StepSlotEntry[] =>
  [
    ...groups.map((group): StepSlotEntry => ({ group })),
    ...[...Object.values(STEP_CARDS), unloadedCards].flatMap((slotsIn) => slotsIn(row)),
  ].sort((a, b) => a.group.offset - b.group.offset);
