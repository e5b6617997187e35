import type { Tabs } from 'expo-router/js-tabs';
import type { ComponentProps } from 'react';

type RouterChange = NonNullable<ComponentProps<typeof Tabs>['UNSTABLE_router']>;

const OPENS_SECTION = ['NAVIGATE', 'JUMP_TO'];

/**
 * Adds an entry to the browser's history for each section, chat or project that is opened. As on phones, the
 * app's own back button never changes the section.
 */
export const historyOfSections: RouterChange = (router) => ({
  getStateForAction(state, action, options) {
    if (action.type === 'GO_BACK') return null;
    const next = router.getStateForAction(state, action, options);
    if (!next?.history || next.index === undefined) return next;
    const previousRoute = state.routes[state.index];
    const nextRoute = next.routes[next.index];
    if (!nextRoute?.key) return next;
    const isNew =
      nextRoute.key !== previousRoute?.key ||
      JSON.stringify(nextRoute.params) !== JSON.stringify(previousRoute.params);
    const earlierEntries =
      OPENS_SECTION.includes(action.type) && isNew ? state.history : state.history.slice(0, -1);
    return { ...next, history: [...earlierEntries, { type: 'route', key: nextRoute.key }] };
  },
});
