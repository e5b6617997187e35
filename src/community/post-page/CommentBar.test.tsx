import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { CommentBar } from './CommentBar';

const field = () => screen.getByLabelText('Add a comment…');
const send = () => act(async () => fireEvent.press(screen.getByRole('button', { name: 'Send' })));

test('a comment that was not sent waits for who left the post; one that was sent does not', async () => {
  const onSend = jest.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  const open = async () =>
    render(
      <CommentBar
        post={{ id: 'post' }}
        count={0}
        answered={null}
        input={createRef()}
        autoFocus={false}
        isSending={false}
        onSend={onSend}
        onComment={() => {}}
        onIdle={() => {}}
      />,
      { wrapper: InApp },
    );
  await open();
  fireEvent.changeText(field(), 'Well done');
  await send();
  screen.unmount();

  await open();
  expect(field()).toHaveDisplayValue('Well done');
  await send();
  screen.unmount();

  await open();
  expect(field()).toHaveDisplayValue('');
});
