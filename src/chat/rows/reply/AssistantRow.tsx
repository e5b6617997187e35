import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { STOP_MARK } from '@/chat/reply/stopReply';
import { rowKey } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isRunningReply } from '@/conversations/transcript/rowRules';
import { useTranslation } from '@/i18n/translation';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { PlanCard } from '@/render/steps/activity/PlanCard';
import { ToolActivity } from '@/render/steps/activity/ToolActivity';
import { LiveStatus } from '@/render/steps/status/LiveStatus';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ReplyError } from './ReplyError';

/** One reply, from top to bottom. */
export function AssistantRow({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const key = rowKey(row);
  const choice = chat.disclosures.use(({ values }) => values[key]);
  const isLive = chat.liveReply.use((live) => live && chat.liveRowIdRef === row.id);
  const isThinking = isLive && row.thinkingRunning === true;
  const toggle = (open: boolean) => {
    const { values, tools } = chat.disclosures.get();
    chat.disclosures.set({ values: { ...values, [key]: open }, tools });
  };
  const text = row.text ?? '';
  const isStopped = text.endsWith(STOP_MARK);
  return (
    <View style={styles.asstRow}>
      <View style={[styles.asstContent, own.parts]}>
        <ToolActivity
          tools={row.tools}
          summary={row.thinking}
          streaming={isLive}
          thinkingRunning={isThinking}
          thinkingDuration={row.thinkingDuration}
          thinkingTruncated={row.thinkingTruncated}
          expanded={choice}
          autoOpen={isLive && !text}
          onExpandedChange={toggle}
        />
        <PlanCard items={row.plan} streaming={isLive} />
        {text !== '' && (
          <ChatMarkdown
            content={isStopped ? text.slice(0, -STOP_MARK.length).trimEnd() : text}
            messageId={row.id}
            live={isLive}
            selectable={!isLive}
            flushBottom
          />
        )}
        {isStopped && <Text style={font.label}>{t('chat.userStopped')}</Text>}
        {row.errored && <ReplyError row={row} />}
        {isLive && (isRunningReply(row) || !text) && <LiveStatus />}
      </View>
    </View>
  );
}

const own = StyleSheet.create({ parts: { gap: space.sm } });
