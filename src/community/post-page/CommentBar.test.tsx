/*
 * Checks what happens to the text of the comment bar when sending fails or succeeds and the page
 * is closed, and that a reply can be cancelled. Each opening renders the bar anew, so text that
 * reappears must come from the kept draft and not from component state.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ComponentProps, createRef } from 'react';
import { queryClient } from '@/cache/queryClient';
import { CommentBar } from './CommentBar';

afterEach(() => queryClient.clear());

/**
 * `props` come last in the element, so a test can replace any of these defaults.
 */
const open = async (props: Partial<ComponentProps<typeof CommentBar>>) =>
  render(
    <QueryClientProvider client={queryClient}>
      <InApp>
        <CommentBar
          post={{ id: 'post' }}
          count={0}
          replyTo={null}
          input={createRef()}
          autoFocus={false}
          isSending={false}
          onSend={async () => true}
          onWriteComment={() => {}}
          onStopWriting={() => {}}
          {...props}
        />
      </InApp>
    </QueryClientProvider>,
  );

/**
 * The label is also the placeholder and changes for a reply, so this finds the field only while a
 * comment is written.
 */
const field = () => screen.getByLabelText('Add a comment…');
/**
 * The async `act` lets the promise of `onSend` settle before the test goes on.
 */
const send = () => act(async () => fireEvent.press(screen.getByRole('button', { name: 'Send' })));

test('an unsent comment is kept when the page closes, but not a sent one', async () => {
  // The first attempt fails and the second succeeds, across two openings of the bar.
  const onSend = jest.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  await open({ onSend });
  fireEvent.changeText(field(), 'Well done');
  await send();
  screen.unmount();

  await open({ onSend });
  expect(field()).toHaveDisplayValue('Well done');
  await send();
  screen.unmount();

  await open({ onSend });
  expect(field()).toHaveDisplayValue('');
});

test('a reply can be turned back into a comment', async () => {
  const onWriteComment = jest.fn();
  await open({ onWriteComment, replyTo: { id: 'c', author: { id: 'b1', name: 'Ben' } } });
  fireEvent.changeText(screen.getByLabelText('Reply to Ben'), 'Not you');
  // The typed text has replaced the placeholder, so this finds the line above the field.
  // `getByText` throws if it is missing.
  screen.getByText('Reply to Ben');
  fireEvent.press(screen.getByRole('button', { name: 'Cancel reply' }));
  expect(onWriteComment).toHaveBeenCalled();
  screen.unmount();
});
