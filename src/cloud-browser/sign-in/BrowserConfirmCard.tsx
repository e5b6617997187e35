/*
 * Lets the user allow or decline something that a web page in the cloud browser is about to do.
 * Confirming submits the action 'fill', declining calls the hook's `skip`, and the quiet third
 * button calls `continueInPage`. All three go through the same useCardAnswer result, so one answer
 * under way blocks the others.
 */
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { AssistantWords } from '@/render/AssistantWords';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { browserButtonLabel } from './browserRequests';
import { RequestCard } from './RequestCard';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';

type BrowserConfirmCardProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

export function BrowserConfirmCard({ card, onAnswered }: BrowserConfirmCardProps) {
  const { t } = useTranslation();
  // There is nothing to type on this card, so no callback for clearing input is passed.
  const answer = useCardAnswer(card, onAnswered);
  const isBusy = answer.busy !== null;
  // The hint wins, and the label of the page's button is only the fallback. The label is tidied
  // first: "Pay €500 arrow_forward" is shown as "Pay €500". If both are empty, the card has no
  // body.
  const whatHappens = card.hint || browserButtonLabel(card.label);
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
              disabled={isBusy}
              onPress={() => answer.submit({ action: 'fill' })}
              style={styles.button}
            />
          </View>
          <PillButton
            quiet
            label={t('browserConfirm.view')}
            disabled={isBusy}
            onPress={answer.continueInPage}
          />
        </View>
      }
    >
      {whatHappens && <AssistantWords>{whatHappens}</AssistantWords>}
    </RequestCard>
  );
}

const styles = StyleSheet.create({
  actions: { gap: space.xs },
  choice: { flexDirection: 'row', gap: space.sm },
  button: { flex: 1, minHeight: 44, borderRadius: 22 },
});
