import type { PhoneGateState } from '@/api/endpoints/account/accountDetails';
import type { Translate } from '@/i18n/translation';
import { localeTag } from '@/lib/localeTag';

export type { PhoneGateState };

/** The server wants the number only when an action needs it; the user can close the form. */
export const asksOnFirstUse = ({ ask, skippable }: PhoneGateState) => ask === 'first_use' && !skippable;

/** Whether actions wait for a phone number. In all other cases, the form opens by itself. */
export const owes = (state: PhoneGateState | null | undefined): boolean =>
  !!state?.required && asksOnFirstUse(state);

export const showsForm = (state: PhoneGateState | null | undefined, asked: boolean): boolean =>
  !!state?.required && (asked || !asksOnFirstUse(state));

const REASONS = {
  skippable: { trial: 'phoneGate.hintTrial', credits: 'phoneGate.hint', plain: 'phoneGate.hintNoCredits' },
  closable: { trial: 'phoneGate.askTrial', credits: 'phoneGate.askCredits', plain: 'phoneGate.ask' },
  blocking: {
    trial: 'phoneGate.requiredTrial',
    credits: 'phoneGate.requiredCredits',
    plain: 'phoneGate.required',
  },
} as const;

export function reasonText(state: PhoneGateState, t: Translate, language: string): string {
  if (state.reason === 'virtual_phone') return t('phoneGate.virtualPhone');
  const reasons = REASONS[state.skippable ? 'skippable' : asksOnFirstUse(state) ? 'closable' : 'blocking'];
  if (state.trial) return t(reasons.trial);
  const credits = Number(state.credits);
  return credits > 0
    ? t(reasons.credits, { credits: credits.toLocaleString(localeTag(language)) })
    : t(reasons.plain);
}
