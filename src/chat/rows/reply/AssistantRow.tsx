/*
 * Puts one reply together: activity and thoughts, the plan, the text, then notes about a stop, an
 * error or the running state. Steps without places in the text go to the activity on top. Steps
 * with places are left out there and drawn within the Markdown, which gets the slots by their
 * offsets and the function that draws them through a context.
 */
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { STOP_MARK } from '@/chat/reply/stopReply';
import { rowKey } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { StepSlotContext } from '@/render/StepSlot';
import { withStepSlots } from '@/render/stepSlots';
import { PlanCard } from '@/render/steps/activity/PlanCard';
import { ToolActivity } from '@/render/steps/activity/ToolActivity';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useDisclosure } from './disclosures';
import { LiveStatusLine } from './LiveStatusLine';
import { placedSteps } from './placedSteps';
import { ReplyError } from './ReplyError';
import { StepSlot } from './StepSlot';

/** One reply, from top to bottom. */
export function AssistantRow({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const key = rowKey(row);
  // The chat must have a live reply and this row must be the one it writes to, so earlier replies
  // stay settled while a new one runs.
  const isLive = chat.liveReply.use((live) => live && chat.liveRowIdRef === row.id);
  const isThinking = isLive && row.thinkingRunning === true;
  const disclosure = useDisclosure(key);
  const text = row.text ?? '';
  // A stop is recorded as a mark at the end of the text. The mark is cut off together with the
  // whitespace before it, so "Hello" followed by a blank line and the mark shows as "Hello", and a
  // translated line below tells of the stop.
  const isStopped = text.endsWith(STOP_MARK);
  const said = isStopped ? text.slice(0, -STOP_MARK.length).trimEnd() : text;
  const steps = placedSteps(row, isLive);
  const { groups } = steps;
  // Thoughts open by themselves only until the first text arrives. Steps in the top block prevent
  // it, but steps with places don't, since that block then gets no tools.
  const thoughtsShow = isLive && !text && Boolean(row.thinking) && (!steps.rows.length || groups.length > 0);
  // A place is an index into `groups`, and the offsets given to `withStepSlots` below follow the
  // same order. Sorting or filtering only one of them would put steps at the wrong place.
  const drawSlot = useCallback(
    (place: number) => {
      const group = groups[place];
      return group && <StepSlot replyKey={key} group={group} streaming={isLive} />;
    },
    [groups, key, isLive],
  );
  // The Markdown is also drawn without any words if there are groups, because their slots exist
  // only inside it. For the status line, thoughts count as hidden only once the user has closed
  // them: `expanded` is undefined as long as no choice was made.
  return (
    <View style={styles.asstRow}>
      <View style={[styles.asstContent, own.parts]}>
        <ToolActivity
          tools={groups.length ? undefined : steps.rows}
          summary={row.thinking}
          streaming={isLive}
          thinkingRunning={isThinking}
          thinkingDuration={row.thinkingDuration}
          thinkingTruncated={row.thinkingTruncated}
          autoOpen={thoughtsShow}
          {...disclosure}
        />
        <PlanCard items={row.plan} streaming={isLive} />
        {(said !== '' || groups.length > 0) && (
          <StepSlotContext value={drawSlot}>
            <ChatMarkdown
              content={withStepSlots(
                said,
                groups.map(({ offset }) => offset),
              )}
              messageId={row.id}
              live={isLive}
              selectable={!isLive}
              flushBottom
            />
          </StepSlotContext>
        )}
        {isStopped && <Text style={font.label}>{t('chat.userStopped')}</Text>}
        {row.errored && <ReplyError row={row} />}
        {isLive && (
          <LiveStatusLine
            row={row}
            replyKey={key}
            steps={steps}
            thoughtsShow={thoughtsShow && disclosure.expanded !== false}
          />
        )}
      </View>
    </View>
  );
}

const own = StyleSheet.create({ parts: { gap: space.sm } });
