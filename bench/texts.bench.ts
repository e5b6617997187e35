/*
 * Draws 3,000 texts to a string with the app's own text component and with the plain one, and
 * returns the ratio of the fastest rounds, at normal and at enlarged font scale.
 */
import { type ComponentType, createElement, type ReactNode } from 'react';
import type { Bench } from '../scripts/bench';

// Draws texts as browsers do: the phone's text library needs a phone.
const browserLibrary = require.resolve('react-native-web');
require(browserLibrary);
// Everything that requires `react-native` from here on gets the browser library. That is why the
// modules below are loaded with `require`: imports would run before this swap.
require.cache[require.resolve('react-native')] = require.cache[browserLibrary];

type AnyText = ComponentType<{ style: typeof STYLE; children?: ReactNode }>;
const draw: (page: ReactNode) => string = require('react-dom/server').renderToString;
const PlainText: AnyText = require('react-native').Text;
const Text: AnyText = require('../src/ui/text/Text').Text;
const {
  setGlobalFontScale,
}: typeof import('../src/ui/theme/fontScale') = require('../src/ui/theme/fontScale');

const TEXTS = 3000;
const ROUNDS = 15;
const STYLE = { fontSize: 15, lineHeight: 20 };

function drawMs(Text: AnyText): number {
  // The elements are made before the clock starts, so only drawing counts.
  const page = Array.from({ length: TEXTS }, (_, index) =>
    createElement(Text, { key: index, style: STYLE }, `Text ${index}`),
  );
  const started = performance.now();
  draw(page);
  return performance.now() - started;
}

function ratioAtScale(scale: number): number {
  setGlobalFontScale(scale);
  let [ours, plain] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    plain = Math.min(plain, drawMs(PlainText));
    ours = Math.min(ours, drawMs(Text));
  }
  // The scale is global and would otherwise stay enlarged for whatever is drawn next.
  setGlobalFontScale(1);
  return ours / plain;
}

const benches: Bench[] = [
  { name: 'texts of the kit, against plain ones', limit: 1.3, run: () => ratioAtScale(1) },
  { name: 'texts of the kit, enlarged, against plain ones', limit: 1.3, run: () => ratioAtScale(1.15) },
];

export default benches;
