import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { VOICE_BUTTON_BLUE } from '../voiceBlue';
import { VoiceGlyph } from './callGlyphs';
import { useSingleLine } from './callStyles';
import { endCall } from './session/voiceCall';
import { VOICE_COPY } from './voiceCopy';

export function EndPill({ slim = false }: { slim?: boolean }) {
  const { end } = useCopy(VOICE_COPY);
  const { height, line } = useSingleLine(slim ? 32 : 34);
  const glyph = slim ? { height: 11, bar: 1.8, gap: 1.6 } : { height: 13, bar: 2, gap: 1.8 };
  return (
    <Touchable
      accessibilityLabel={end}
      hitSlop={slim ? 6 : 5}
      onPress={endCall}
      style={[styles.pill, slim && styles.slim, { height }]}
    >
      <View style={styles.content}>
        <View style={styles.glyph}>
          <VoiceGlyph color="#fff" {...glyph} />
        </View>
        <Text numberOfLines={1} style={[styles.label, line]}>
          {end}
        </Text>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pill: {
    // Rounding errors in Yoga's sums wrap a label that just fits. A trace of the row's free space prevents that.
    flexGrow: 0.0001,
    flexShrink: 1,
    paddingHorizontal: 13,
    borderRadius: radius.pill,
    backgroundColor: VOICE_BUTTON_BLUE,
  },
  slim: { flexShrink: 0 },
  // A label that doesn't fit wraps to a second line, which is cut off.
  content: {
    height: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 7,
    overflow: 'hidden',
  },
  glyph: { height: '100%', justifyContent: 'center' },
  label: { color: '#fff', fontSize: 14, fontWeight: '600' },
});
