/*
 * Decides when the phone gate covers the app and what it shows. The server's state and the actions
 * waiting in `usePhoneAsker` open the form; a notice can follow it. Once nothing is required and
 * no notice is left, the waiting actions go on, while closing the form turns them down.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { useAuth } from '../AuthProvider';
import { HumanCheckHost } from '../human-check/HumanCheckHost';
import { GateForm } from './GateForm';
import { GateNotice } from './GateNotice';
import { GatePage } from './GatePage';
import { asksOnFirstUse, showsForm } from './gateRules';
import { phoneGateQuery } from './phoneGateState';
import { usePhoneAsker } from './usePhoneAsker';

/** Asks for a phone number where the server wants one. */
export function PhoneGate() {
  const { user, initializing } = useAuth();
  // Compares with false, so a user whose flag is missing still passes.
  if (initializing || !user || user.profile_completed === false) return null;
  // The key gives each account a fresh gate, so a notice or an open request doesn't carry over to
  // the next user.
  return <AccountGate key={user.id} ownerId={user.id} />;
}

function AccountGate({ ownerId }: { ownerId: string }) {
  const { data: state } = useQuery({ ...phoneGateQuery(ownerId), staleTime: 60_000, retry: 1 });
  const { asking, answer } = usePhoneAsker(ownerId);
  /** Why the verified number earned no credits. Stays until the user has read it. */
  const [notice, setNotice] = useState('');
  const settled = !state?.required && !notice;
  useEffect(() => {
    if (asking && settled) answer(true);
  }, [asking, settled, answer]);

  // The notice keeps the modal open although a verified number has already ended the requirement.
  const visible = notice !== '' || showsForm(state, asking);
  const closable = !notice && !!state && asksOnFirstUse(state);
  // Without `close`, the page has no close button and Android's back button does nothing.
  const close = closable ? () => answer(false) : undefined;
  return (
    <KeyboardModal visible={visible} animationType="slide" onRequestClose={() => close?.()}>
      {visible && (
        <>
          <GatePage onClose={close}>
            {notice ? (
              <GateNotice text={notice} onContinue={() => setNotice('')} />
            ) : (
              state && <GateForm ownerId={ownerId} state={state} onNotice={setNotice} />
            )}
          </GatePage>
          <HumanCheckHost nested />
        </>
      )}
    </KeyboardModal>
  );
}
