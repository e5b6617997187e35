import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ToolRow } from '@/conversations/transcript/toolRows';
import { type UICardRecord, uiCardsOf } from '@/render/cards/interface-cards/uiCards';
import { type AskRecord, askRecordsOf } from '@/render/cards/questions/askRecords';
import { groupToolsByOffset, type ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import type { PlacedSteps } from './placedSteps';

/** What stands at one place in the text of a reply: calculators, questions, or else the steps of the group. */
export type StepSlotEntry = {
  readonly group: ToolRowGroup;
  readonly cards?: readonly UICardRecord[];
  readonly asks?: readonly AskRecord[];
};

const within = <T extends ToolRow>(records: readonly T[], { tools }: ToolRowGroup) =>
  records.filter((record) => tools.includes(record));

/** At the same place steps come first, then calculators, then questions. */
export function stepSlots(row: ChatRow, { groups }: PlacedSteps): readonly StepSlotEntry[] {
  const text = row.text ?? '';
  const cards = uiCardsOf(row.tools);
  const asks = askRecordsOf(row.tools, !row.persisted && !row.errored);
  return [
    ...groups.map((group) => ({ group })),
    ...groupToolsByOffset(cards, text).map((group) => ({ group, cards: within(cards, group) })),
    ...groupToolsByOffset(asks, text).map((group) => ({ group, asks: within(asks, group) })),
  ].sort((a, b) => a.group.offset - b.group.offset);
}
