/*
 * Shows the question that `useQuestion` returns, and sends the user's choice back through
 * `answer`. Closing counts as a no, and without `cancel` there is one button.
 */
import { useQuestion } from './askInSheet';
import { ConfirmSheet } from './ConfirmSheet';

export function QuestionHost() {
  const question = useQuestion();
  if (!question) return null;
  const { title, message, confirm, cancel, answer } = question;
  const main = { label: confirm, primary: true, onPress: () => answer(true) };
  return (
    <ConfirmSheet
      visible
      title={title}
      message={message}
      onClose={() => answer(false)}
      actions={cancel ? [{ label: cancel, onPress: () => answer(false) }, main] : [main]}
    />
  );
}
