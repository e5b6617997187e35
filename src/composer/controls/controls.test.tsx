import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { ComposerSendButton } from './ComposerButtons';
import { ComposerDictationBar } from './ComposerDictationBar';

test.each([
  ['enabled', { enabled: true }, 1],
  ['with nothing to send', { enabled: false }, 0],
  ['busy', { enabled: true, busy: true }, 0],
])('the send button, %s', (_, state, sent) => {
  const onPress = jest.fn();
  render(<ComposerSendButton accessibilityLabel="Send" onPress={onPress} {...state} />, { wrapper: OnPhone });
  fireEvent.press(screen.getByRole('button', { name: 'Send' }));
  expect(onPress).toHaveBeenCalledTimes(sent);
});

test.each([
  ['starting', false, { busy: true, disabled: false }, ['cancel', 'stop', 'send']],
  ['recording', false, { busy: false, disabled: false }, ['cancel', 'stop', 'send']],
  ['transcribing', true, { busy: true, disabled: true }, ['cancel', 'send']],
] as const)('a dictation that is %s', (phase, stopDisabled, stopState, done) => {
  const steps: string[] = [];
  const note = (step: string) => () => void steps.push(step);
  const labels = { cancel: 'Cancel', transcribing: 'One moment', stop: 'Stop', send: 'Send' };
  render(
    <ComposerDictationBar
      phase={phase}
      levels={[]}
      onCancel={note('cancel')}
      onStop={note('stop')}
      onSend={note('send')}
      stopDisabled={stopDisabled}
      labels={labels}
    />,
    { wrapper: OnPhone },
  );
  expect(screen.getByRole('button', { name: 'Stop' })).toHaveProp('accessibilityState', stopState);
  for (const name of ['Cancel', 'Stop', 'Send']) fireEvent.press(screen.getByRole('button', { name }));
  expect(steps).toEqual(done);
  expect(screen.queryByText('One moment') !== null).toBe(phase === 'transcribing');
});
