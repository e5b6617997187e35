import { crossDeviceContent, withReportedMessage } from './reportedMessages';

const image = { type: 'image', src: 'data:image/png;base64,' };

test.each([
  ['text alone', { content: 'Hi' }, 'Hi'],
  ['text repeated before a picture', { content: 'Hi', rich_content: ['Hi ', image] }, ['Hi', image]],
  ['text after another text', { content: 'Hi', rich_content: ['Ho', image] }, ['Hi', 'Ho', image]],
  ['named in both places', { content: ['Hi', image], rich_content: ['Hi', image] }, ['Hi', image]],
  ['a picture alone', { content: '', rich_content: [image] }, [image]],
])('content: %s', (_, message, content) => expect(crossDeviceContent(message)).toEqual(content));

const saved = [
  { id: 'm', is_user: true, content: 'Good  day', timestamp: '2024-03-05 10:00:00' },
  { id: 'a', is_user: false, content: 'Hello', timestamp: '2024-03-05 10:00:05' },
];
test.each([
  ['known by its id', { id: 'm', timestamp: '2024-03-05T11:00:00Z' }, ['m', 'a']],
  ['the last one, unnamed', { id: 'event-7', timestamp: '2024-03-05T10:00:02Z' }, ['m', 'a']],
  ['the same words later', { id: 'event-7', timestamp: '2024-03-05T10:00:09Z' }, ['m', 'a', 'event-7']],
  ['the same words under a name', { id: 'n', timestamp: '2024-03-05T10:00:02Z' }, ['m', 'n', 'a']],
])('a reported message: %s', (_, message, ids) => {
  const reported = { content: 'Good day', additional_kwargs: {}, ...message };
  expect(withReportedMessage(saved, reported).map(({ id }) => id)).toEqual(ids);
});
