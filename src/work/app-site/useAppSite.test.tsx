/*
 * Runs useAppSite against a mocked API and fake timers, covering the typed address, errors, lost
 * responses and polling. Both tests share the app's query client and the same app id, so each
 * clears the cache at its end.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { AppSite } from './appSite';
import { useAppSite } from './useAppSite';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a typed address stays until the next change of the site, which is noticed even if its response was lost', async () => {
  jest.useFakeTimers();
  // Advancing the timers asynchronously inside act lets pending promises settle and the hook
  // render again before the next check.
  const waitForRequests = () => act(() => jest.advanceTimersByTimeAsync(100));
  let site: AppSite = { title: 'Garden', domain: 'example.com', slug: 'garden', published: false };
  jest.spyOn(api, 'getAppSite').mockImplementation(async () => site);
  jest.spyOn(api, 'publishAppSite').mockImplementation(async () => {
    site = { ...site, published: true };
    return site;
  });
  // The change is applied before the error is thrown, as if the server had acted but its response
  // never arrived. The hook then fetches the site, finds it unpublished and reports no error.
  jest.spyOn(api, 'unpublishAppSite').mockImplementation(async () => {
    site = { ...site, published: false };
    throw new Error('The answer was lost');
  });
  const { result } = renderHook(() => useAppSite('app'), { wrapper });
  await waitForRequests();
  // Here the fetched site still has the slug 'garden' instead of 'forest', so the failure is real
  // and must be shown.
  jest.spyOn(api, 'setAppSiteSlug').mockRejectedValue(new Error('Taken'));
  act(() => result.current.typeAddress('forest'));
  act(() => result.current.save());
  await waitForRequests();
  expect(result.current.error).not.toBeNull();
  act(() => result.current.typeAddress('orchard'));
  expect(result.current.error).toBeNull();
  act(() => result.current.publish());
  await waitForRequests();
  // The site already has a slug, so publishing keeps 'garden', and the unsaved 'orchard' is
  // dropped from the field.
  expect(result.current).toMatchObject({ address: 'garden', isRenamed: false, site: { published: true } });
  act(() => result.current.unpublish());
  await waitForRequests();
  expect(result.current).toMatchObject({ site: { published: false }, error: null });
  queryClient.clear();
});

test('the page notices by itself that a new address can be reached, and then asks no more', async () => {
  jest.useFakeTimers();
  const site: AppSite = { title: 'Garden', slug: 'garden', published: true, dns_ready: false };
  const read = jest.spyOn(api, 'getAppSite').mockResolvedValue(site);
  const { result } = renderHook(() => useAppSite('app'), { wrapper });
  await act(() => jest.advanceTimersByTimeAsync(100));
  // Clearing the call count leaves the first load out of the final check.
  read.mockClear().mockResolvedValue({ ...site, dns_ready: true });
  await act(() => jest.advanceTimersByTimeAsync(300_000));
  expect(result.current.site).toMatchObject({ dns_ready: true });
  // Five minutes would hold ten polls of 30 seconds; one call shows that polling ended with the
  // first ready answer.
  expect(read).toHaveBeenCalledTimes(1);
  queryClient.clear();
});
