import { StyleSheet, View } from 'react-native';
import { browserTeach } from '@/api/endpoints/devices/cloudBrowser';
import { quotePassage } from '@/chat/draft/selectionQuote';
import { latestReply } from '@/chat/from-other-screens/computerHandoffs';
import { useSelecting } from '@/chat/menus/selectedMessages';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { rowKey } from '@/chat/transcript/displayItems';
import { isInLiveTurn } from '@/chat/transcript/liveTurn';
import { placedSteps } from '@/chat/transcript/placedSteps';
import { TeachRecordingCard } from '@/cloud-browser/teaching/TeachRecordingCard';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';
import { withoutStopMark } from '@/conversations/transcript/replyMarks';
import { appName } from '@/i18n/productNames';
import { useUiLanguage } from '@/i18n/translation';
import { text as readText, record } from '@/lib/readers';
import { askRecordsOf } from '@/render/cards/questions/askRecords';
import { PlanCard } from '@/render/step-list/PlanCard';
import { ToolActivity } from '@/render/step-list/ToolActivity';
import { ChatRoutineCards } from '@/routines/in-chat/ChatRoutineCards';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { AskOwnerCard, BotSenderLabel } from '@/skills/bots/BotMessages';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BotConfirm } from './BotConfirm';
import { BranchedFrom } from './BranchedFrom';
import { useDisclosure } from './disclosures';
import { CutOffReply, StoppedReply } from './InterruptedNotice';
import { LiveStatusLine } from './LiveStatusLine';
import { ReplacedReply } from './ReplacedReply';
import { ReplyActions } from './ReplyActions';
import { ReplyAsk } from './ReplyAsk';
import { ReplyBody } from './ReplyBody';
import { ReplyComputerUse, ReplyHandoffs } from './ReplyComputers';
import { ReplyError } from './ReplyNotices';
import { ReplySignIns } from './ReplySignIns';
import { RetryableBuilds } from './RetryableBuilds';
import { RoutineLine } from './RoutineLine';
import { Speaker } from './Speaker';
import { useMessageDetails } from './useMessageDetails';

const readOwnerAsk = record({ question: readText });

export function AssistantRow({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const key = rowKey(row);
  const isLive = chat.run.use((run) => run.isLive && run.rowId === row.id);
  const selecting = useSelecting(chat);
  const amongBots = chat.record.use(isBotChat);
  const ofGuest = chat.memberRole.use(isGuestRole);
  const isBotDm = chat.record.use((record) => record?.kind === 'bot_dm');
  const disclosure = useDisclosure(key);
  const details = useMessageDetails(row);

  const { metadata, errored, segmentOf } = row;
  const text = row.text ?? '';
  const said = withoutStopMark(text);
  const isStopped = said !== text;
  const isAnswered = chat.chatRows.use((rows) => latestReply(chat, rows)?.id !== row.id);
  const steps = placedSteps(row, isLive, isAnswered);
  const hasPlaces = steps.groups.length > 0;
  const thoughtsShow = isLive && !text && Boolean(row.thinking) && (!steps.rows.length || hasPlaces);
  const teach = browserTeach(metadata?.browser_teach);
  const ownerAsk = readOwnerAsk(metadata?.ask_owner)?.question;
  const isAsking = isLive && askRecordsOf(row.tools, true).some(({ live }) => live);
  const isTurnOver = chat.run.use(() => !isInLiveTurn(chat, row));
  const isDone = !teach && !isLive && isTurnOver && !row.pending && !segmentOf && !selecting;
  const sender = metadata?.sender;
  const senderName = readText(sender?.name) ?? '';
  const ownName = appName(useUiLanguage());

  return (
    <View style={styles.asstRow}>
      <View
        style={[
          styles.asstContent,
          own.parts,
          amongBots && [own.bubble, { backgroundColor: colors.surfaceAlt }],
        ]}
      >
        {sender && !isBotDm ? <BotSenderLabel sender={sender} /> : <Speaker name={senderName || ownName} />}
        {metadata?.scheduled_task && <RoutineLine task={metadata.scheduled_task} />}
        {teach && <TeachRecordingCard value={teach} />}
        {ownerAsk && (
          <AskOwnerCard
            question={ownerAsk}
            onReply={() => quotePassage(chat, { mid: row.id, name: senderName, text: ownerAsk })}
          />
        )}
        <ToolActivity
          tools={hasPlaces ? undefined : steps.rows}
          summary={row.thinking}
          streaming={isLive}
          thinkingRunning={isLive && row.thinkingRunning === true}
          thinkingDuration={row.thinkingDuration}
          thinkingTruncated={row.thinkingTruncated}
          autoOpen={thoughtsShow}
          details={details}
          {...disclosure}
        />
        {isLive && <ReplacedReply row={row} />}
        <PlanCard items={row.plan} streaming={isLive} />
        {row.tools && <ReplyComputerUse row={row} live={isLive} />}
        {!teach && said !== ownerAsk && (
          <RetryableBuilds row={row}>
            <ReplyBody
              row={row}
              text={said}
              replyKey={key}
              steps={steps}
              details={details}
              live={isLive}
              selectable={!selecting}
            />
          </RetryableBuilds>
        )}
        {row.tools && <ReplyHandoffs row={row} live={isLive} />}
        <ReplySignIns rowId={row.id} groups={steps.groups} />
        <ReplyAsk row={row} />
        {isStopped && !row.interrupted && !isLive && <StoppedReply row={row} />}
        {row.interrupted && !isStopped && !isLive && !segmentOf && <CutOffReply row={row} />}
        {errored && <ReplyError row={row} />}
        {isLive && !isAsking && (
          <LiveStatusLine
            row={row}
            replyKey={key}
            steps={steps}
            thoughtsShow={thoughtsShow && disclosure.expanded !== false}
          />
        )}
        {amongBots && isPersistedTerminalAssistant(row) && <BotConfirm messageId={row.id} />}
        {isDone && said.trim() !== '' && !row.id.startsWith('voice-') && <ReplyActions row={row} />}
        {isDone && metadata?.branched_from && <BranchedFrom origin={metadata.branched_from} />}
        {row.tools && !ofGuest && <ChatRoutineCards tools={row.tools} details={details} />}
      </View>
    </View>
  );
}

const own = StyleSheet.create({
  parts: { gap: space.sm },
  bubble: {
    flexGrow: 0,
    flexShrink: 1,
    flexBasis: 'auto',
    maxWidth: '88%',
    padding: 13,
    borderRadius: radius.lg,
  },
});
