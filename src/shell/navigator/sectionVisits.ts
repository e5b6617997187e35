import type { Tabs } from 'expo-router/js-tabs';
import type { ComponentProps } from 'react';

type RouterChange = NonNullable<ComponentProps<typeof Tabs>['UNSTABLE_router']>;

const OPENS_SECTION = ['NAVIGATE', 'JUMP_TO'];

/**
 * Adds an entry to the browser's history for each section, chat or project that is opened. As on phones, the
 * app's own back button never changes the section.
 */
export const countVisits: RouterChange = (router) => ({
  getStateForAction(state, action, options) {
    if (action.type === 'GO_BACK') return null;
    const next = router.getStateForAction(state, action, options);
    if (!next?.history || next.index === undefined) return next;
    const before = state.routes[state.index];
    const now = next.routes[next.index];
    if (!now?.key) return next;
    const isNew = now.key !== before?.key || JSON.stringify(now.params) !== JSON.stringify(before.params);
    const kept = OPENS_SECTION.includes(action.type) && isNew ? state.history : state.history.slice(0, -1);
    return { ...next, history: [...kept, { type: 'route', key: now.key }] };
  },
});
