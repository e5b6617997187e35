import { onPhone } from './onPhone';

const on = onPhone();

const view = (name: string, props: object) =>
  on.phone.world().nativeFabricUIManager.createNode(9001, name, 9, props);

/** The phone tests are worthless unless the imitated phone refuses what real ones refuse. */
test.each<[string, () => unknown, string]>([
  ['a size that is no number', () => view('RCTView', { width: Number.NaN }), 'prop'],
  ['words for a number', () => view('RCTView', { opacity: '1' }), 'prop'],
  ['an unfinished move', () => view('RCTView', { transform: [{ translateX: undefined }] }), 'prop'],
  ['a number for words', () => view('RNCWebView', { injectedJavaScript: 5 }), 'prop'],
  ['the same in a view of Expo', () => view('ViewManagerAdapter_ExpoImage', { recyclingKey: 5 }), 'prop'],
  [
    'a text outside Text',
    () =>
      on.phone
        .world()
        .nativeFabricUIManager.completeRoot(9, [
          { ...view('RCTView', {}), children: [view('RCTRawText', { text: 'lost' })] },
        ]),
    'text outside Text',
  ],
  [
    'too few arguments',
    () => on.phone.world().__turboModuleProxy('StatusBarManager').setHidden(),
    'arguments',
  ],
  [
    'null in place of a text that may be left out',
    () => {
      const { CallSound } = on.phone.world().expo.modules.CallSound;
      return new CallSound().start({ notificationTitle: null });
    },
    'arguments',
  ],
  ['a number for a name', () => on.phone.world().expo.modules.ExpoKeepAwake.activate(5), 'arguments'],
  [
    'one argument too many',
    () => on.phone.world().expo.modules.ExpoStoreReview.isAvailableAsync(1),
    'arguments',
  ],
])('%s', async (_, act, kind) => {
  act();
  await on.phone.settled();
  expect(
    on.phone
      .native()
      .takeFaults()
      .map((fault) => fault.kind),
  ).toEqual([kind]);
});

test('sounds may stand on the lock screen', () => {
  const { AudioPlayer } = on.phone.world().expo.modules.ExpoAudio;
  new AudioPlayer().setActiveForLockScreen(true, { title: 'Waves' }, null);
  expect(on.phone.native().takeFaults()).toEqual([]);
});
