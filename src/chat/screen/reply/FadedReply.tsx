import { StyleSheet, View } from 'react-native';
import { placedSteps } from '@/chat/transcript/placedSteps';
import type { OldReply } from '@/conversations/reply/replyContent';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { withoutStopMark } from '@/conversations/transcript/replyMarks';
import { PlanCard } from '@/render/step-list/PlanCard';
import { ToolActivity } from '@/render/step-list/ToolActivity';
import { space } from '@/ui/theme/scales';
import { ReplyBody } from './ReplyBody';
import { useDisclosure } from './useDisclosure';

/** The earlier reply to a question that was sent again. It is shown until the new one begins. */
export function FadedReply({ reply }: { reply: OldReply }) {
  const { id, text = '', thinking, thinkingDuration, thinkingTruncated, plan } = reply;
  const row: ChatRow = { ...reply, role: 'assistant' };
  const steps = placedSteps(row, false);
  const hasStepPositions = steps.groups.length > 0;
  return (
    <View style={styles.faded}>
      <ToolActivity
        tools={hasStepPositions ? undefined : steps.rows}
        summary={thinking}
        streaming={false}
        thinkingRunning={false}
        thinkingDuration={thinkingDuration}
        thinkingTruncated={thinkingTruncated}
        details={null}
        {...useDisclosure(id)}
      />
      <PlanCard items={plan} streaming={false} />
      <ReplyBody
        row={row}
        text={withoutStopMark(text)}
        replyKey={id}
        steps={steps}
        details={null}
        live={false}
        selectable
      />
    </View>
  );
}

const styles = StyleSheet.create({ faded: { opacity: 0.5, gap: space.sm } });
