import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { saidInReply } from '@/conversations/transcript/replyMarks';
import { ChatMarkdown } from '@/render/ChatMarkdown';

/** The reply that is being written anew, as long as nothing has come of the new one. */
export function ReplacedReply({ row }: { row: ChatRow }) {
  const chat = useChat();
  const text = chat.replacedReply.use((replaced) => (replaced?.by === row.id ? replaced.text : ''));
  if (!text || row.text || row.tools?.length || row.errored) return null;
  return (
    <View style={styles.faded}>
      <ChatMarkdown content={saidInReply(text)} messageId={row.id} flushBottom />
    </View>
  );
}

const styles = StyleSheet.create({ faded: { opacity: 0.5 } });
