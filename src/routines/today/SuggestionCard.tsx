import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { useCopy } from '@/i18n/useCopy';
import { plainWords } from '@/render/plain-text/plainWords';
import { Touchable } from '@/ui/controls/Touchable';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { todayListStyles } from '../list/todayListStyles';
import { CloseButton } from './CloseButton';
import { cardTexts, type PulseCard, todoIdOf } from './todayPulse';
import { todayTexts } from './todayTexts';

type SuggestionCardProps = {
  card: PulseCard;
  ticked: boolean;
  onTick: (card: PulseCard) => void;
  onDismiss: (card: PulseCard) => void;
};

export const SuggestionCard = memo(function SuggestionCard({
  card,
  ticked,
  onTick,
  onDismiss,
}: SuggestionCardProps) {
  const copy = useCopy(todayTexts);
  const { colors } = useTheme();
  const listStyles = todayListStyles(colors);
  const { line, meta } = cardTexts(card, copy);
  const title = plainWords(card.title ?? '');
  const isTodo = todoIdOf(card) !== '';
  const actions = [
    ...(isTodo ? [{ name: 'complete', label: copy.done }] : []),
    { name: 'dismiss', label: copy.dismiss },
  ];
  return (
    <View style={[listStyles.row, styles.card]}>
      {isTodo && (
        <Touchable
          rippleBorderless
          accessibilityRole="checkbox"
          accessibilityState={{ checked: ticked }}
          accessibilityLabel={`${copy.done} · ${title}`}
          onPress={() => onTick(card)}
          style={styles.tick}
        >
          <SelectTick checked={ticked} />
        </Touchable>
      )}
      <Touchable
        accessibilityActions={actions}
        onAccessibilityAction={({ nativeEvent: { actionName } }) =>
          actionName === 'complete' ? onTick(card) : onDismiss(card)
        }
        onPress={() => openNewChatWith(card.prompt ? { createPrefill: card.prompt } : {})}
        style={[styles.press, isTodo && styles.besideTick, ticked && styles.ticked]}
      >
        <Text numberOfLines={2} style={listStyles.title}>
          {title}
        </Text>
        {line !== '' && (
          <Text numberOfLines={2} style={listStyles.line}>
            {plainWords(line)}
          </Text>
        )}
        {meta !== '' && <Text style={listStyles.meta}>{meta}</Text>}
      </Touchable>
      <CloseButton label={`${copy.dismiss} · ${title}`} onPress={() => onDismiss(card)} />
    </View>
  );
});

const styles = StyleSheet.create({
  card: { gap: 0, paddingVertical: 0, paddingHorizontal: 0, overflow: 'hidden' },
  tick: { width: 52, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  press: {
    flex: 1,
    minWidth: 0,
    minHeight: 68,
    justifyContent: 'center',
    gap: 2,
    paddingVertical: 12,
    paddingLeft: 16,
    outlineOffset: -2,
  },
  besideTick: { paddingLeft: 0 },
  ticked: { opacity: 0.45 },
});
