import { useRef } from 'react';
import { ScrollView, StyleSheet, type TextStyle } from 'react-native';
import { useSpokenIn } from '@/conversations/calls/spokenRows';
import { Text } from '@/ui/text/Text';
import { callCaption } from '../session/callRows';
import { useSharedVoiceCall } from '../session/sharedCall';
import type { CallColors } from './callColors';

type CaptionsProps = {
  colors: CallColors;
  shadow?: TextStyle;
  /** Beside the status instead of below it: in low, wide windows. */
  beside: boolean;
};

export function Captions({ colors, shadow, beside }: CaptionsProps) {
  const list = useRef<ScrollView>(null);
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  const user = useSpokenIn(conversationId, (rows) => callCaption(rows).user);
  const answer = useSpokenIn(conversationId, (rows) => callCaption(rows).ai);
  if (!user && !answer) return null;
  return (
    <ScrollView
      ref={list}
      showsVerticalScrollIndicator={false}
      onContentSizeChange={() => list.current?.scrollToEnd({ animated: false })}
      style={[styles.area, beside && styles.beside]}
      contentContainerStyle={styles.texts}
    >
      {user !== '' && <Text style={[styles.text, { color: colors.dim }, shadow]}>{user}</Text>}
      {answer !== '' && (
        <Text style={[styles.text, styles.answer, { color: colors.text }, shadow]}>{answer}</Text>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  area: { flexGrow: 0, flexShrink: 1, width: '100%', maxWidth: 560, alignSelf: 'center' },
  beside: { flexGrow: 1, flexBasis: 0, maxHeight: '100%' },
  texts: { gap: 14, paddingHorizontal: 24, paddingVertical: 8 },
  text: { fontSize: 19, lineHeight: 29 },
  answer: { fontWeight: '500' },
});
