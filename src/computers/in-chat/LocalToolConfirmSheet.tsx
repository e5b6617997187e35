import { useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { LocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { AgreedText, asAgreedCommand } from '@/render/AgreedText';
import { cardStyles } from '@/render/cards/cardStyles';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { choicesFor, textOfCategory, titleOf } from './toolConfirmChoices';
import { useToolConfirmAnswer } from './useToolConfirmAnswer';

const BODY_HEIGHT = { most: 300, ofWindow: 0.36 };

/** It would push the answers off the screen: it stands among what scrolls. */
const isLongTitle = (title: string) => title.length > 150;

type LocalToolConfirmSheetProps = { conversationId: string; visible: boolean };

/** Asks before the assistant does something on the user's own computer. */
export function LocalToolConfirmSheet({ conversationId, visible }: LocalToolConfirmSheetProps) {
  const { t } = useTranslation();
  const { height } = useWindowDimensions();
  const { confirm, isBusy, hasFailed, answer } = useToolConfirmAnswer(conversationId);
  // The sheet keeps its words while it goes.
  const last = useRef(confirm);
  if (confirm) last.current = confirm;
  const shown = last.current;
  if (!shown) return null;
  return (
    <ConfirmSheet
      visible={visible && confirm !== undefined}
      unasked={shown.id}
      title={isLongTitle(titleOf(shown)) ? t('browserConfirm.title') : titleOf(shown)}
      bodyMaxHeight={Math.min(BODY_HEIGHT.most, BODY_HEIGHT.ofWindow * height)}
      error={hasFailed ? t('chat.localConfirmFailed') : null}
      onClose={() => answer('deny')}
      actions={choicesFor(shown.kind).map(({ label, decision, ...tone }) => ({
        ...tone,
        label: t(label),
        disabled: isBusy,
        afterReading: decision !== 'deny',
        onPress: () => answer(decision),
      }))}
    >
      <Details confirm={shown} />
    </ConfirmSheet>
  );
}

/** Where it would happen, to what, and what would change. */
function Details({ confirm }: { confirm: LocalToolConfirm }) {
  const { kind, computer, target, detail, category } = confirm;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { line: dim } = cardStyles(colors);
  const about = kind === 'action' ? textOfCategory(category) : undefined;
  const colorOf = (line: string) =>
    /^\u200e?\+/.test(line) ? colors.success : /^\u200e?-/.test(line) ? colors.danger : colors.textDim;
  return (
    <View style={styles.details}>
      {computer && <Text style={dim}>{t('chat.localConfirmOn', { computer })}</Text>}
      {isLongTitle(titleOf(confirm)) && (
        <AgreedText style={{ color: colors.text }}>{titleOf(confirm)}</AgreedText>
      )}
      {target !== '' && (
        <AgreedText isCommand style={[styles.code, { color: colors.text }]}>
          {target}
        </AgreedText>
      )}
      {about && <Text style={dim}>{t(about)}</Text>}
      {kind !== 'action' && detail !== '' && (
        <Text selectable style={styles.code}>
          {asAgreedCommand(detail)
            .split('\n')
            .map((line, place, lines) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
              <Text key={place} style={{ color: colorOf(line) }}>
                {place < lines.length - 1 ? `${line}\n` : line}
              </Text>
            ))}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm, paddingBottom: space.md },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
});
