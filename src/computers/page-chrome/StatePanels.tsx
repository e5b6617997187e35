/*
 * Draws the state messages of a computer page in two forms. The panel covers its whole parent with
 * an opaque-coloured surface, while the pill and the notes float over the page in an absolutely
 * placed layer near the top. Nothing here keeps state or timers: whoever renders a piece decides
 * when it appears and goes away, and presses on retry go straight to the given callback. The
 * pieces also differ in touch handling, because the pill has to be pressed and the notes must not
 * block what lies under them.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AssistantWords } from '@/render/AssistantWords';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { floatingLook } from '@/ui/header/headerDisc';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DockCapsule } from './ActionCapsule';
import { useComputerPageColor } from './pageLook';

/**
 * Distance from the top of the parent for the floating pieces when the caller gives none. The safe
 * area isn't added here, so a parent that reaches under the status bar has to pass its own `top`.
 */
const MARGIN_TOP = 10;

type ComputerStatePanelProps = {
  /**
   * Wins over `icon`: with both set, the spinner is drawn and the icon is left out.
   */
  spinner?: boolean;
  icon?: ReactNode;
  title?: string;
  body?: string;
  /**
   * The button exists only if this is given. To keep it in place but inactive, pass
   * `retryDisabled` as well.
   */
  onRetry?: () => void;
  retryDisabled?: boolean;
  /**
   * Replaces the translated common label, for instance when the button does more than try again.
   */
  retryLabel?: string;
  /**
   * Replaces the theme's page colour, and also changes which colour the icon's disc gets.
   */
  background?: string;
};

/**
 * Fills the nearest parent through absolute positioning, so it belongs inside the view it should
 * cover. The bottom padding of 48 lifts the centred content by 24. Screen readers get one
 * announcement: the title is the live region, and the body takes over that role only when there is
 * no title.
 */
export function ComputerStatePanel(props: ComputerStatePanelProps) {
  const { spinner, icon, title, body, onRetry, retryDisabled, retryLabel, background } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const pageColor = useComputerPageColor();
  // The card colour is meant to stand on the theme's page colour. On a background chosen by the
  // caller the disc uses the alternative surface colour instead.
  const disc = background ? colors.surfaceAlt : pageSurfaces(colors).card;
  return (
    <View style={[styles.panel, { backgroundColor: background ?? pageColor }]}>
      {spinner ? <Spinner /> : icon && <View style={[styles.disc, { backgroundColor: disc }]}>{icon}</View>}
      {title && (
        <Text accessibilityLiveRegion="polite" style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
      )}
      {body && (
        <Text
          accessibilityLiveRegion={title ? 'none' : 'polite'}
          style={[styles.body, { color: colors.textDim }]}
        >
          {body}
        </Text>
      )}
      {onRetry && (
        <Touchable
          accessibilityState={{ disabled: retryDisabled }}
          disabled={retryDisabled}
          onPress={onRetry}
          style={({ pressed }) => [
            styles.retry,
            { borderColor: colors.borderHi },
            (retryDisabled || pressed) && styles.dimmed,
          ]}
        >
          <Text style={[styles.retryLabel, { color: colors.text }]}>{retryLabel ?? t('common.retry')}</Text>
        </Touchable>
      )}
    </View>
  );
}

/**
 * Icon in the size and colour that suit the panel's disc: 24 in a disc of 56 leaves 16 on each
 * side.
 */
export function StateIcon({ name }: { name: IconName }) {
  return <Ionicons name={name} size={24} color={useTheme().colors.textDim} />;
}

/** Without a label, only the button to retry is shown. */
type ReconnectPillProps = { label?: string; onRetry: () => void; retryDisabled?: boolean; top?: number };

/**
 * With a label it is a row of spinner, words and retry button, where the words shrink and wrap to
 * two lines so that the button keeps its room. Both forms call the same `onRetry` and obey
 * `retryDisabled`.
 */
export function ReconnectPill({ label, onRetry, retryDisabled, top = MARGIN_TOP }: ReconnectPillProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The layer is nearly as wide as the page. With `box-none` it takes no touches itself, so the
  // areas beside the pill still reach the content below.
  return (
    <View pointerEvents="box-none" style={[styles.layer, { top }]}>
      {label ? (
        <View style={[styles.pill, floatingLook(colors)]}>
          <Spinner />
          <Text
            numberOfLines={2}
            accessibilityLiveRegion="polite"
            style={[styles.words, styles.shrinking, { color: colors.text }]}
          >
            {label}
          </Text>
          <Touchable
            accessibilityState={{ disabled: retryDisabled }}
            disabled={retryDisabled}
            hitSlop={6}
            onPress={onRetry}
            style={({ pressed }) => (retryDisabled || pressed) && styles.dimmed}
          >
            <Text style={[styles.retryLabel, { color: colors.text }]}>{t('common.retry')}</Text>
          </Touchable>
        </View>
      ) : (
        <DockCapsule label={t('common.retry')} disabled={retryDisabled} onPress={onRetry} />
      )}
    </View>
  );
}

type TopNoteProps = {
  text: string;
  /**
   * Gives the text the alert role. It has no effect on text from the assistant, which is drawn by
   * another component.
   */
  alert?: boolean;
  /** The text comes from the assistant. It is marked as such, because the page below belongs to somebody else. */
  isFromAssistant?: boolean;
  top?: number;
};

/**
 * Takes no touches at all, so it may lie over controls without blocking them.
 */
export function TopNote({ text, alert = false, isFromAssistant = false, top = MARGIN_TOP }: TopNoteProps) {
  const { colors } = useTheme();
  // Shared by both branches, so the limit of eight lines and the polite announcement stay the same
  // whoever the text comes from.
  const textProps = { numberOfLines: 8, accessibilityLiveRegion: 'polite' } as const;
  const words = [styles.words, { color: colors.text }];
  return (
    <View pointerEvents="none" style={[styles.layer, { top }]}>
      <View style={[styles.note, floatingLook(colors)]}>
        {isFromAssistant ? (
          <AssistantWords {...textProps} style={words}>
            {text}
          </AssistantWords>
        ) : (
          <Text
            {...textProps}
            accessibilityRole={alert ? 'alert' : undefined}
            style={[words, styles.centred]}
          >
            {text}
          </Text>
        )}
      </View>
    </View>
  );
}

/**
 * An undefined `top` passed on here still triggers the default of `TopNote`, so the hint then sits
 * at 10.
 */
export function ViewOnlyHint({ top }: { top?: number }) {
  const { t } = useTranslation();
  return <TopNote text={t('computerScreen.viewOnly')} top={top} />;
}

const styles = StyleSheet.create({
  panel: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: space.xxl,
    paddingBottom: 48,
  },
  disc: {
    width: 56,
    height: 56,
    borderRadius: 28,
    marginBottom: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { maxWidth: 320, fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  body: { maxWidth: 320, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  retry: {
    minWidth: 88,
    minHeight: 40,
    marginTop: 8,
    paddingHorizontal: space.lg,
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
  },
  retryLabel: { fontSize: 14, fontWeight: '600' },
  dimmed: { opacity: 0.5 },
  layer: { position: 'absolute', left: 12, right: 12, alignItems: 'center' },
  pill: {
    minHeight: 44,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderRadius: radius.md,
    paddingHorizontal: 14,
    paddingVertical: 6,
  },
  note: {
    minHeight: 36,
    maxWidth: 560,
    justifyContent: 'center',
    borderRadius: radius.lg,
    paddingHorizontal: 14,
    paddingVertical: 8,
  },
  words: { fontSize: 13, lineHeight: 18 },
  shrinking: { flexShrink: 1 },
  centred: { textAlign: 'center' },
});
