/*
 * Draws the text of a reply as markdown at half opacity, passing it through saidInReply first; it
 * keeps no state of its own.
 */
import { StyleSheet, View } from 'react-native';
import { saidInReply } from '@/conversations/transcript/replyMarks';
import { ChatMarkdown } from '@/render/ChatMarkdown';

/** A reply that another one shall replace. */
export const FadedReply = ({ id, text }: { id: string; text: string }) => (
  <View style={styles.faded}>
    <ChatMarkdown content={saidInReply(text)} messageId={id} flushBottom />
  </View>
);

const styles = StyleSheet.create({ faded: { opacity: 0.5 } });
