import { registerRootComponent } from 'expo';
import { ExpoRoot } from 'expo-router';
import Head from 'expo-router/head';
import { startTransition } from 'react';
import { InteractionManager } from 'react-native';
import { session } from '@/api/session/session';
import { languageAtStart } from '@/i18n/languageChoice';
import { loadTexts } from '@/i18n/textsOf';
import { applyLanguage } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { watchDrops } from '@/platform/files/browserPicks';
import { areScriptsLoading } from '@/platform/system/lazyScripts';
import { untilIdle } from '@/update/calm/untilIdle';
import { loadAccountScripts, loadAllScreens } from './lazy-screens/lazyScreens';
import { screenTree } from './lazy-screens/screenTree';

const LANGUAGE_TIMEOUT_MS = 5000;
const FIRST_SCREEN_TIMEOUT_MS = 20_000;
const LIST_ROWS_DEADLINE_MS = 50;

/** "/" is the launch screen, which leads on to the first real screen. */
const isFirstScreenLoading = () => window.location.pathname === '/' || areScriptsLoading();

/** Waits briefly for the texts of the user's language, so that no other language flashes up. */
async function prepareLanguage() {
  const user = await session.load();
  if (user) void loadAccountScripts();
  const language = await languageAtStart(user?.id ?? null);
  await Promise.race([loadTexts(language), pause(LANGUAGE_TIMEOUT_MS)]);
  applyLanguage(language);
}

const App = () => (
  <Head.Provider>
    <ExpoRoot context={screenTree} />
  </Head.Provider>
);

async function start() {
  // React Native's lists wait for an idle browser to render more rows. While the user scrolls, a slow browser
  // is never idle.
  InteractionManager.setDeadline(LIST_ROWS_DEADLINE_MS);
  // Without a handler, a browser replaces the app with any file that is dropped on the page.
  watchDrops(() => {});
  await prepareLanguage();
  startTransition(() => registerRootComponent(App));
  await untilIdle(FIRST_SCREEN_TIMEOUT_MS, { busy: isFirstScreenLoading });
  await loadAllScreens();
}

void start();
