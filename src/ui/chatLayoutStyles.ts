import { StyleSheet } from 'react-native';
import { radius, space } from './theme/scales';
import { perPalette } from './theme/themeStyles';

export const createChatLayoutStyles = perPalette((colors) => {
  const isDark = colors.scheme === 'dark';
  // A shadow is hardly visible on dark palettes, so they use a border.
  const card = {
    borderRadius: 20,
    borderWidth: isDark ? StyleSheet.hairlineWidth : 0,
    borderColor: colors.borderHi,
    boxShadow: isDark ? undefined : '0 2px 14px rgba(0,0,0,0.10)',
  };
  const input = {
    paddingHorizontal: space.sm,
    // 9 + 20 + 9 = 38, the height of the buttons beside the field.
    paddingVertical: 9,
    fontSize: 16,
    lineHeight: 20,
    color: colors.text,
    textAlignVertical: 'top' as const,
    includeFontPadding: false,
  };
  const roundButton = {
    alignItems: 'center' as const,
    justifyContent: 'center' as const,
    borderRadius: radius.pill,
  };
  const aboveInput = { paddingHorizontal: space.sm, paddingTop: space.sm, gap: space.sm };

  return StyleSheet.create({
    headerBar: { height: 52, flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.sm },

    userRow: { alignItems: 'flex-end' },
    userColumn: { width: '92%', alignItems: 'flex-end' },
    /** A message that waits to be added to the running reply. */
    steerWaiting: { opacity: 0.5 },
    userBubble: {
      maxWidth: '88%',
      paddingHorizontal: 15,
      paddingVertical: 9,
      borderRadius: radius.lg,
      backgroundColor: colors.userBubble,
    },
    asstRow: { flexDirection: 'row' },
    asstContent: { flex: 1, minWidth: 0 },
    // Aligns the icons with the text above: the buttons are wider than their icons.
    actionRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginLeft: -13 },
    // As high as the status line of a running reply, which these buttons replace.
    actionBtn: { ...roundButton, flexGrow: 1, width: 34, maxWidth: 44, height: 36 },

    /** Shrinks above the keyboard of a small phone, so that the composer's buttons stay visible. */
    composerFrame: { flexShrink: 1 },
    composer: { flexShrink: 1, paddingHorizontal: space.md, paddingTop: space.sm },
    composerRow: { flexDirection: 'row', alignItems: 'flex-end' },
    composerPill: { ...card, backgroundColor: colors.surface },
    composerIconBtn: { ...roundButton, width: 38, height: 38 },
    sendCircle: { ...roundButton, width: 34, height: 34, backgroundColor: colors.text },
    sendCircleDisabled: { backgroundColor: colors.surfaceAlt },
    input: { ...input, flex: 1, minWidth: 140 },
    inputWrap: aboveInput,
    composerAbove: aboveInput,

    assistantComposerCard: { ...card, flexShrink: 1, backgroundColor: isDark ? colors.surface : colors.bg },
    assistantComposerBody: { flexShrink: 1, padding: space.sm },
    assistantComposerToolbar: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingTop: 2 },
    assistantComposerIcon: { ...roundButton, width: 36, height: 36 },
    assistantInput: { ...input, flexShrink: 1, width: '100%' },

    dictationBar: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      height: 38,
      paddingTop: 2,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
    },
    dictationRound: { ...roundButton, width: 34, height: 34, borderWidth: 1, borderColor: colors.border },
    dictationStop: { width: 11, height: 11, borderRadius: 2.5, backgroundColor: colors.text },
    dictationCenter: {
      flex: 1,
      height: 28,
      marginHorizontal: space.sm,
      justifyContent: 'center',
      overflow: 'hidden',
    },
    dictationWave: { height: 28, overflow: 'hidden' },
    dictationStrip: { position: 'absolute', top: 0, bottom: 0, left: 0 },
    dictationLabel: { fontSize: 14, color: colors.textDim },
  });
});

/** Vertical only: horizontally, the touch areas of neighbouring buttons would overlap. */
export const actionSlop = { top: 4, bottom: 4 };

/** Props that a platform needs for smooth typing in composers. Android and browsers need none. */
export const composerTypingProps = {};
