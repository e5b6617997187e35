/*
 * Chooses what to show for a request: a one-line note once it is no longer pending, otherwise the
 * form for its kind. Each form gets the same card and callback and handles its answer itself.
 */
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { BrowserCodeForm } from './BrowserCodeForm';
import { BrowserConfirmCard } from './BrowserConfirmCard';
import { BrowserInputCard } from './BrowserInputCard';
import { BrowserLoginForm } from './BrowserLoginForm';
import { outcomeText } from './browserRequests';
import { CardNote } from './RequestCard';
import type { OnAnswered } from './useCardAnswer';

/**
 * Logins aren't listed, because BrowserLoginForm is the fallback for a missing or unknown kind.
 */
const FORMS = new Map<unknown, typeof BrowserLoginForm>([
  ['form', BrowserInputCard],
  ['confirm', BrowserConfirmCard],
  ['code', BrowserCodeForm],
]);

type BrowserSignInCardProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

/** A web page in the cloud browser asks the user for a login, a code, a form or a confirmation. */
export function BrowserSignInCard({ card, onAnswered }: BrowserSignInCardProps) {
  const { t } = useTranslation();
  if (card.status !== 'pending') return <CardNote host={card.host} text={outcomeText(t, card)} />;
  const Form = FORMS.get(card.kind) ?? BrowserLoginForm;
  // The key remounts the form for a new request, so a password or code typed for the last one
  // can't carry over.
  return <Form key={card.request_id} card={card} onAnswered={onAnswered} />;
}
