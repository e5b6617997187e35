/*
 * Stacks the outbox tray, the card with the input and its toolbar, and the confirmation of a
 * switch. The parts get no props: the input and the send area take the chat from context, so
 * typing doesn't draw this view again.
 */
import { View } from 'react-native';
import { ChatModelPicker } from '@/chat/model-choice/ChatModelPicker';
import { SwitchConfirmation } from '@/chat/model-choice/SwitchConfirmation';
import { OutboxTray } from '@/chat/sending/queue/OutboxTray';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ComposerInput } from './ComposerInput';
import { SendArea } from './SendArea';

/** The foot of the screen, in which messages are written. */
export function ComposerBar() {
  const { colors } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const column = useColumn(READING_WIDTH);
  // The column's style stands last, so its values win over the composer's. In the toolbar, the
  // empty flexible view pushes the send area to the right edge.
  return (
    <View style={[styles.composer, { paddingBottom: space.md }, column]}>
      <OutboxTray />
      <View style={styles.assistantComposerCard}>
        <View style={styles.assistantComposerBody}>
          <ComposerInput />
          <View style={styles.assistantComposerToolbar}>
            <ChatModelPicker />
            <View style={{ flex: 1 }} />
            <SendArea />
          </View>
        </View>
      </View>
      <SwitchConfirmation />
    </View>
  );
}
