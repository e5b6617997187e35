import { registerRootComponent } from 'expo';
import { ExpoRoot } from 'expo-router';
import Head from 'expo-router/head';
import { startTransition } from 'react';
import { InteractionManager } from 'react-native';
import { session } from '@/api/session/session';
import { languageAtStart } from '@/i18n/languageChoice';
import { bringTexts } from '@/i18n/textsOf';
import { applyLanguage } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { watchDrops } from '@/platform/files/browserPicks';
import { areScriptsLoading } from '@/platform/system/lazyScripts';
import { untilIdle } from '@/update/calm/untilIdle';
import { bringAccountScripts, bringLaterScreens } from './later-screens/laterScreens';
import { screenTree } from './later-screens/screenTree';

const LANGUAGE_WITHIN_MS = 5000;
const FIRST_SCREEN_WITHIN_MS = 10_000;
const ROWS_WITHIN_MS = 50;

/** The launch leads to the first screen, which may wait for the server, and for scripts of its own. */
const isOnTheWay = () => window.location.pathname === '/' || areScriptsLoading();

/** Nobody shall see another language first, unless the right one doesn't come. */
async function prepareLanguage() {
  const user = await session.load();
  if (user) void bringAccountScripts();
  const language = await languageAtStart(user?.id ?? null);
  await Promise.race([bringTexts(language), pause(LANGUAGE_WITHIN_MS)]);
  applyLanguage(language);
}

const App = () => (
  <Head.Provider>
    <ExpoRoot context={screenTree} />
  </Head.Provider>
);

async function start() {
  // Lists would wait for a browser at rest before they draw more rows: a slow one that is scrolled on never is.
  InteractionManager.setDeadline(ROWS_WITHIN_MS);
  // Where no field takes a dropped file, the browser would show it in place of the app.
  watchDrops(() => {});
  await prepareLanguage();
  startTransition(() => registerRootComponent(App));
  // From then on every screen opens at once, also without a connection.
  await untilIdle(FIRST_SCREEN_WITHIN_MS, { busy: isOnTheWay });
  await untilIdle(FIRST_SCREEN_WITHIN_MS, { busy: areScriptsLoading });
  await bringLaterScreens();
}

void start();
