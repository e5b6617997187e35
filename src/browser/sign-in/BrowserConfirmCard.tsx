/*
 * Shows what the assistant wants to press and takes one of three answers: decline, confirm, or go
 * to the page by hand. The answers run through `useCardAnswer`, whose state drives the buttons and
 * the error text. `ReadInChat` wraps the hint and the name of the page's button, and its report
 * decides whether confirming is possible.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { AssistantWords } from '@/render/AssistantWords';
import { PillButton } from '@/ui/controls/PillButton';
import { ReadInChat } from '@/ui/controls/ReadInChat';
import { space } from '@/ui/theme/scales';
import { PageButtonLine, RequestCard } from './requestCardKit';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';

type BrowserConfirmCardProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

/** Asks before the assistant presses a button that counts. */
export function BrowserConfirmCard({ card, onAnswered }: BrowserConfirmCardProps) {
  const { t } = useTranslation();
  const answer = useCardAnswer(card, onAnswered);
  // True until `ReadInChat` reports otherwise. Only the confirm button depends on it: declining or
  // looking at the page needs no reading first.
  const [isRead, setRead] = useState(true);
  // The value of `busy` picks the button that shows progress, 'skip' or 'submit', while anything
  // but null disables all three, so that no second answer starts during the first.
  const isBusy = answer.busy !== null;
  return (
    <RequestCard
      card={card}
      title={t('browserConfirm.title')}
      error={answer.error}
      note={t('browserConfirm.note')}
      actions={
        <View style={styles.actions}>
          <View style={styles.choice}>
            <PillButton
              label={t('browserConfirm.decline')}
              loading={answer.busy === 'skip'}
              disabled={isBusy}
              onPress={answer.skip}
              style={styles.button}
            />
            <PillButton
              primary
              label={t('browserConfirm.confirm')}
              loading={answer.busy === 'submit'}
              disabled={isBusy || !isRead}
              onPress={() => answer.submit({ action: 'fill' })}
              style={styles.button}
            />
          </View>
          <PillButton quiet label={t('browserConfirm.view')} disabled={isBusy} onPress={answer.byHand} />
        </View>
      }
    >
      <ReadInChat isRead={isRead} onRead={setRead}>
        <View style={styles.words}>
          {card.hint && <AssistantWords>{card.hint}</AssistantWords>}
          {/* The assistant may have been misled: the button says what the page will do. */}
          <PageButtonLine label={card.label} />
        </View>
      </ReadInChat>
    </RequestCard>
  );
}

/**
 * With `flex: 1`, declining and confirming get equal widths, however long their labels are.
 */
const styles = StyleSheet.create({
  words: { gap: space.sm },
  actions: { gap: space.xs },
  choice: { flexDirection: 'row', gap: space.sm },
  button: { flex: 1, minHeight: 44, borderRadius: 22 },
});
