/*
 * Asks the user to confirm a change of model or effort that waits in `chat.pendingSwitch`. Setting
 * that field opens the sheet, and closing the sheet sets it back to null. Confirming hands the
 * target and the state of the checkbox to confirmModelSwitch.
 */
import { useEffect, useRef, useState } from 'react';
import { SWITCH_COPY } from '@/chat/model-and-computer/switchCopy';
import { confirmModelSwitch } from '@/chat/model-and-computer/switchRules';
import { useChat } from '@/chat/state/ChatContext';
import { MODEL_PICKER_COPY } from '@/composer/model-picker/modelPickerCopy';
import { type ChatSelection, chatEffort, chatModel, modelMenuName } from '@/conversations/models/chatModels';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * Effort is looked up together with the model, since chatEffort takes both.
 */
function nameOf({ model, effort }: ChatSelection, isEffort: boolean, language: UiLanguage): string {
  return isEffort
    ? MODEL_PICKER_COPY[copyLang(language)].efforts[chatEffort(effort, model)]
    : modelMenuName(chatModel(model), language);
}

export function ModelSwitchConfirmation() {
  const chat = useChat();
  const copy = useCopy(SWITCH_COPY);
  const language = useUiLanguage();
  const current = chat.selection.use();
  const pending = chat.pendingSwitch.use();
  const [neverAskAgain, setNeverAskAgain] = useState(false);
  // The component stays mounted between questions, so a tick left from one question would
  // otherwise carry over to the next.
  useEffect(() => {
    if (!pending) setNeverAskAgain(false);
  }, [pending]);
  // The sheet keeps its text while it slides out.
  const lastSwitch = useRef({ from: current, to: pending });
  // Both sides are stored together. If the selection went from A to B while the sheet slides out,
  // reading `current` directly would make the text say B to B.
  if (pending) lastSwitch.current = { from: current, to: pending };
  const { from, to } = lastSwitch.current;
  // Holds until the first switch is asked for; afterwards the ref keeps a target and `visible`
  // alone hides the sheet.
  if (!to) return null;

  const question = to.effortSwitch ? copy.effort : copy.model;
  return (
    <ConfirmSheet
      visible={pending !== null}
      destructive={false}
      title={question.title}
      message={question.message(
        nameOf(from, to.effortSwitch, language),
        nameOf(to, to.effortSwitch, language),
      )}
      check={{
        label: copy.ack,
        checked: neverAskAgain,
        onChange: setNeverAskAgain,
      }}
      confirmLabel={question.confirm}
      onClose={() => chat.pendingSwitch.set(null)}
      onConfirm={() => confirmModelSwitch(chat, to, neverAskAgain)}
    />
  );
}
