import { StyleSheet } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { VOICE_BLUE, VoiceGlyph } from './callGlyphs';
import { endCall } from './session/voiceCall';
import { VOICE_COPY } from './voiceCopy';

/** `slim`: in a bar of its own. */
export function EndPill({ slim = false }: { slim?: boolean }) {
  const { end } = useCopy(VOICE_COPY);
  const glyph = slim ? { height: 11, bar: 1.8, gap: 1.6 } : { height: 13, bar: 2, gap: 1.8 };
  return (
    <Touchable
      accessibilityLabel={end}
      hitSlop={slim ? 6 : 5}
      onPress={endCall}
      style={[styles.pill, slim && styles.slim]}
    >
      <VoiceGlyph color="#fff" {...glyph} />
      <Text style={styles.label}>{end}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 13,
    borderRadius: radius.pill,
    backgroundColor: VOICE_BLUE,
  },
  slim: { height: 32 },
  label: { color: '#fff', fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
