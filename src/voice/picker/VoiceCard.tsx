import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { VOICE_BLUE } from '../voiceBlue';
import { PICKER_COPY } from './pickerCopy';
import { SoundBars } from './SoundBars';
import type { SampleState } from './voiceSamples';

/** Where the picker is drawn, which decides the colours. */
export type PickerSurface = 'page' | 'sheet';

type VoiceCardProps = {
  name: string;
  subtitle: string;
  failureReason?: string;
  surface: PickerSurface;
  chosen: boolean;
  /** Null while no sample of this voice is played. */
  sample: SampleState['status'] | null;
  training?: boolean;
  failed?: boolean;
  onPress: (event: GestureResponderEvent) => void;
  onMenu?: (anchor: MenuAnchor | null) => void;
};

export function VoiceCard(props: VoiceCardProps) {
  const {
    name,
    failureReason,
    surface,
    chosen,
    sample,
    training = false,
    failed = false,
    onPress,
    onMenu,
  } = props;
  const { colors } = useTheme();
  const copy = useCopy(PICKER_COPY);
  const line = sample === 'error' ? copy.sampleFailed : props.subtitle;
  const isSampleActive = sample === 'loading' || sample === 'playing';
  const screenReaderTexts = [failureReason, chosen && copy.selected, isSampleActive && copy[sample]];
  const hint = isSampleActive ? copy.hintStop : copy.hintPlay;
  return (
    <View
      style={[
        styles.card,
        {
          backgroundColor: surface === 'page' ? pageSurfaces(colors).card : colors.surface,
          borderColor: colors.border,
        },
        chosen && { borderColor: VOICE_BLUE },
      ]}
    >
      <View style={styles.fill}>
        <MenuRow
          accessibilityHint={training || failed ? undefined : hint}
          accessibilityState={{ selected: chosen, disabled: training }}
          {...(onMenu && {
            accessibilityActions: [{ name: 'longpress', label: copy.moreFor(name) }],
            onAccessibilityAction: () => onMenu(null),
          })}
          onMenu={onMenu}
          onPress={onPress}
          style={[styles.main, onMenu && styles.besideMore]}
        >
          <View style={styles.texts}>
            <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
              {name}
            </Text>
            {line !== '' && (
              <Text
                numberOfLines={1}
                style={[
                  styles.line,
                  { color: failed || sample === 'error' ? colors.danger : colors.textDim },
                ]}
              >
                {line}
              </Text>
            )}
          </View>
          <ScreenReaderText>{screenReaderTexts.filter(Boolean).join(copy.join)}</ScreenReaderText>
          <CardMark sample={sample} training={training} chosen={chosen} />
        </MenuRow>
      </View>
      {onMenu && (
        <Touchable
          accessibilityLabel={copy.moreFor(name)}
          onPress={(event) => onMenu(anchorFromEvent(event))}
          style={styles.more}
        >
          <Ionicons name="ellipsis-vertical" size={16} color={colors.textDim} />
        </Touchable>
      )}
    </View>
  );
}

function CardMark({ sample, training, chosen }: Pick<VoiceCardProps, 'sample' | 'training' | 'chosen'>) {
  if (sample === 'playing') return <SoundBars />;
  if (sample === 'loading') return <Spinner size={16} color={VOICE_BLUE} />;
  if (training) return <Spinner size={16} />;
  if (!chosen) return null;
  return (
    <View style={styles.badge}>
      <Ionicons name="checkmark" size={12} color="#fff" />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexDirection: 'row',
    minHeight: 64,
    borderRadius: radius.lg,
    borderWidth: 1.5,
    overflow: 'hidden',
  },
  fill: { flex: 1, minWidth: 0 },
  main: {
    flexGrow: 1,
    minHeight: 61,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    outlineOffset: -2,
  },
  besideMore: { paddingRight: 4 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  line: { fontSize: 13, lineHeight: 18 },
  badge: {
    width: 18,
    height: 18,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: VOICE_BLUE,
  },
  more: { width: 34, alignItems: 'center', justifyContent: 'center', outlineOffset: -2 },
});
