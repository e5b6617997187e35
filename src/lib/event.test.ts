import { faultsOf } from '@test/faultsOf';
import { createEvent } from './event';

test('a listener that throws keeps no other from hearing, and is reported', async () => {
  const fault = new TypeError('Not a function');
  const heard: string[] = [];
  const told = createEvent<[string]>();
  told.subscribe(() => {
    throw fault;
  });
  told.subscribe((news) => heard.push(news));
  expect(await faultsOf(() => told.emit('news'))).toEqual([fault]);
  expect(heard).toEqual(['news']);
});
