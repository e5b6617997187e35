import { createQueue } from '@/lib/queue';
import { createStore } from '@/lib/store';
import { secureStorage } from '@/platform/storage/secureStorage';
import { setGlobalFontScale } from './fontScale';
import type { Scheme } from './palettes';

const APPEARANCES = ['light', 'dark', 'system'] as const;
const FONT_SCALES = { small: 0.9, medium: 1, large: 1.15 } as const;

export type Appearance = (typeof APPEARANCES)[number];
export type FontSize = keyof typeof FONT_SCALES;

const APPEARANCE_KEY = 'duriv.theme.pref';
const FONT_SIZE_KEY = 'duriv.font.pref';

const appearance = createStore<Appearance>('system');
const fontSize = createStore<FontSize>('medium');

export const useAppearance = () => appearance.use();
export const useFontSize = () => fontSize.use();
export const fontScaleOf = (size: FontSize) => FONT_SCALES[size];

/** True after a choice in this run, which a stored choice that is read later must not replace. */
const chosenInThisRun = { appearance: false, fontSize: false };

export function chooseAppearance(choice: Appearance) {
  chosenInThisRun.appearance = true;
  appearance.set(choice);
  write(APPEARANCE_KEY, choice);
}

export function chooseFontSize(choice: FontSize) {
  chosenInThisRun.fontSize = true;
  applyFontSize(choice);
  write(FONT_SIZE_KEY, choice);
}

/** The factor is set first, because changing `fontSize` renders the texts, which read the factor. */
function applyFontSize(choice: FontSize) {
  setGlobalFontScale(FONT_SCALES[choice]);
  fontSize.set(choice);
}

const runInTurn = createQueue();

/** In sequence, so that the newest choice is stored last. */
function write(key: string, choice: string) {
  runInTurn(() => secureStorage.setItem(key, choice)).catch(() => {});
}

export async function restoreThemeChoice() {
  const read = (key: string) => secureStorage.getItem(key).catch(() => null);
  const [storedAppearance, storedSize] = await Promise.all([read(APPEARANCE_KEY), read(FONT_SIZE_KEY)]);
  const storedChoice = APPEARANCES.find((choice) => choice === storedAppearance);
  if (storedChoice && !chosenInThisRun.appearance) appearance.set(storedChoice);
  if (isFontSize(storedSize) && !chosenInThisRun.fontSize) applyFontSize(storedSize);
}

const isFontSize = (value: string | null): value is FontSize =>
  value !== null && Object.hasOwn(FONT_SCALES, value);

/** If the device reports no preference, the app is dark. */
export const schemeFor = (choice: Appearance, system: string | null | undefined): Scheme =>
  choice === 'system' ? (system === 'light' ? 'light' : 'dark') : choice;
