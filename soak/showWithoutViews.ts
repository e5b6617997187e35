import { type QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createElement, type ReactElement } from 'react';
import { create } from 'react-test-renderer';
import './readsLikePhone';

// Silences the test renderer's warning that it is deprecated.
Reflect.set(globalThis, 'IS_REACT_NATIVE_TEST_ENVIRONMENT', true);

/** Mounts the hooks of a screen. Returns a function that unmounts them. */
export function showWithoutViews(client: QueryClient, screen: ReactElement): () => void {
  const shown = create(createElement(QueryClientProvider, { client }, screen));
  return () => shown.unmount();
}
