import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { LiveBars, VOICE_BLUE } from './callGlyphs';
import { useBars } from './callLook';
import { elsewhereStatus } from './callStatus';
import { EndPill } from './EndPill';
import { useSharedVoiceCall } from './session/sharedCall';
import { VOICE_COPY } from './voiceCopy';

/** Above the composer of every other chat while a call runs. */
export function VoiceCallElsewhere({ onOpen }: { onOpen: () => void }) {
  const copy = useCopy(VOICE_COPY);
  const { colors, ui } = useTheme();
  const status = useSharedVoiceCall((call) => elsewhereStatus(call, copy));
  const bars = useBars();
  return (
    <View style={[ui.card, styles.bar]}>
      <Touchable
        accessibilityLabel={[copy.inCall, status, copy.backToCall].join(', ')}
        onPress={onOpen}
        style={styles.about}
      >
        <LiveBars {...bars} height={12} />
        <Text numberOfLines={1} style={[styles.inCall, { color: colors.text }]}>
          {copy.inCall}
        </Text>
        <Text numberOfLines={1} style={[styles.status, { color: colors.textDim }]}>
          {status}
        </Text>
      </Touchable>
      <Touchable accessibilityLabel={copy.backToCall} hitSlop={4} onPress={onOpen} style={styles.back}>
        <Text style={styles.backLabel}>{copy.backToCall}</Text>
      </Touchable>
      <EndPill slim />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    marginBottom: space.sm,
    paddingVertical: 6,
    paddingLeft: 0,
    paddingRight: space.sm,
    borderRadius: radius.lg,
  },
  about: {
    flex: 1,
    minWidth: 0,
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.md,
  },
  inCall: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  status: { flex: 1, fontSize: 14, lineHeight: 20 },
  back: { minHeight: 36, justifyContent: 'center' },
  backLabel: { color: VOICE_BLUE, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
