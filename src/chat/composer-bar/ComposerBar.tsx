import { View } from 'react-native';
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
  return (
    <View style={[styles.composer, { paddingBottom: space.md }, column]}>
      <OutboxTray />
      <View style={styles.assistantComposerCard}>
        <View style={styles.assistantComposerBody}>
          <ComposerInput />
          <View style={[styles.assistantComposerToolbar, { justifyContent: 'flex-end' }]}>
            <SendArea />
          </View>
        </View>
      </View>
    </View>
  );
}
