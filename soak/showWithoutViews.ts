import { type QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createElement, type ReactElement } from 'react';
import { create } from 'react-test-renderer';
import './readsLikePhone';

// Else it calls itself outdated in every trial.
Reflect.set(globalThis, 'IS_REACT_NATIVE_TEST_ENVIRONMENT', true);

/** Lets the hooks of a screen live. Gives back what closes it. */
export function showWithoutViews(client: QueryClient, screen: ReactElement): () => void {
  const shown = create(createElement(QueryClientProvider, { client }, screen));
  return () => shown.unmount();
}
