import { leftOutCards, STEP_CARDS, type StepSlotEntry } from '@/chat/screen/rows/reply/stepCards';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { PlacedSteps } from './placedSteps';

/** At the same place steps come first, then their cards. */
export const stepSlots = (row: ChatRow, { groups }: PlacedSteps): readonly StepSlotEntry[] =>
  [
    ...groups.map((group): StepSlotEntry => ({ group })),
    ...[...Object.values(STEP_CARDS), leftOutCards].flatMap((slotsOf) => slotsOf(row)),
  ].sort((a, b) => a.group.offset - b.group.offset);
