import { ToolActivity } from '@/render/steps/activity/ToolActivity';
import type { ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { useDisclosure } from './disclosures';

type StepSlotProps = { replyKey: string; group: ToolRowGroup; streaming: boolean };

/** The steps that stand at one place in the text of a reply. */
export const StepSlot = ({ replyKey, group, streaming }: StepSlotProps) => (
  <ToolActivity tools={group.tools} streaming={streaming} {...useDisclosure(replyKey, group.key)} />
);
