/*
 * Runs two followers for one chat on a shared query cache and checks that they agree after the
 * allowed places change.
 */
import { queryClient } from '@/cache/queryClient';
import { conversationComputersQuery, registeredComputersQuery } from '../computerQueries';
import { followAllowedComputers } from './followAllowedComputers';
import { chooseCloudSelection, localDeviceSelectionOf } from './localDeviceSelection';

test('two pages of a chat choose the same computer after another device has changed what is allowed', () => {
  const { queryKey } = conversationComputersQuery('garden');
  queryClient.setQueryData(registeredComputersQuery.queryKey, {
    devices: [{ device_id: 'laptop', name: 'Laptop', online: true }],
  });
  queryClient.setQueryData(queryKey, { allowed: [], cloud: true });
  chooseCloudSelection('garden');
  const stops = [followAllowedComputers('garden'), followAllowedComputers('garden')];

  // The first follower moves the chat to the laptop. The second must already see the new entry:
  // with the old `cloud: true` it would move the chat back.
  queryClient.setQueryData(queryKey, { allowed: ['laptop'], cloud: false });
  expect(localDeviceSelectionOf('garden').device?.device_id).toBe('laptop');

  for (const stop of stops) stop();
  queryClient.clear();
});
