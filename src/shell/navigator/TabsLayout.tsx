/*
 * Renders the app's sections as tabs without a visible tab bar, so switching happens through
 * navigation calls made elsewhere. The `SECTIONS` table drives the screens: each entry gives a
 * route name, a translated title and whether the section freezes when it loses focus. Two
 * components beside the tabs draw no section themselves: one reports the tabs' position to
 * `openRoutes`, the other tracks builds. On the web the router is wrapped, so that opening a
 * section adds to the browser's history.
 */
import { useFocusEffect } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useCallback, useEffect } from 'react';
import { Platform } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { setTabsPosition } from '@/navigation/openRoutes';
import { isNotificationConversationVisible } from '@/navigation/visibleConversations';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BuildTracker } from '@/work/builds/BuildTracker';
import { coveredPageLayout } from './CoveredPage';
import { historyOfSections } from './sectionVisits';

/**
 * `name` is also the React key, so it must be unique. Titles may repeat, as for `apps` and
 * `files`.
 */
type Section = { name: string; title: TextKey; frozen?: boolean };

/** A `frozen` section keeps its state but isn't rendered while another one is in front. */
const SECTIONS: readonly Section[] = [
  { name: 'assistant', title: 'drawer.assistant' },
  { name: 'room', title: 'tabs.messages' },
  { name: 'friends', title: 'tabs.friends', frozen: true },
  { name: 'community', title: 'tabs.community' },
  { name: 'apps', title: 'tabs.files' },
  { name: 'mine', title: 'tabs.discover', frozen: true },
  { name: 'files', title: 'tabs.files', frozen: true },
  { name: 'projects', title: 'drawer.projects', frozen: true },
  { name: 'project', title: 'drawer.projects', frozen: true },
  { name: 'connectors', title: 'drawer.connectors', frozen: true },
  { name: 'skills', title: 'drawer.skills', frozen: true },
  { name: 'bots', title: 'bots.title' },
  { name: 'computer', title: 'computer.title' },
  { name: 'settings', title: 'tabs.me' },
];

/**
 * Tells `openRoutes` whether the tabs are in front. A component of its own, because a focus effect renders its
 * component a second time.
 */
function ReportTabsPosition() {
  // The callback must stay the same between renders: a new one would make the effect clean up and
  // run again, reporting 'behind' and then 'front'.
  useFocusEffect(
    useCallback(() => {
      setTabsPosition('front');
      return () => setTabsPosition('behind');
    }, []),
  );
  // Stays below the focus effect: on unmount React runs the cleanups in this order, so 'none'
  // replaces the 'behind' reported just before.
  useEffect(() => () => setTabsPosition('none'), []);
  return null;
}

const noTabBar = () => null;

export function TabsLayout() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <ReportTabsPosition />
      <BuildTracker isChatOnScreen={isNotificationConversationVisible} />
      <Tabs
        initialRouteName="assistant"
        backBehavior="none"
        tabBar={noTabBar}
        UNSTABLE_router={Platform.OS === 'web' ? historyOfSections : undefined}
        screenLayout={coveredPageLayout}
        screenOptions={{
          headerShown: false,
          animation: 'none',
          sceneStyle: { backgroundColor: colors.bg },
        }}
      >
        {SECTIONS.map(({ name, title, frozen = false }) => (
          <Tabs.Screen key={name} name={name} options={{ title: t(title), freezeOnBlur: frozen }} />
        ))}
      </Tabs>
    </>
  );
}
