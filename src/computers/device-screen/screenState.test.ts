/*
 * Checks how the facts about a computer, its picture and the control session combine into one
 * state, and which status, action, panel and retry label follow from it. Most cases start from a
 * visible, online portrait screen with a live picture and override a few fields, so a row shows
 * just what differs. Rows with several problems at once pin down which one wins.
 */
import {
  connectedComputerState,
  deriveScreen,
  type PictureAndControl,
  retryLabel,
  type ScreenContext,
  screenAction,
  screenPanel,
  screenStatus,
} from './screenState';

const size = { width: 1280, height: 800 };
const live: PictureAndControl = {
  size,
  frameStatus: 'live',
  hadLiveFrame: true,
  isRecordingBlocked: false,
  failure: null,
  phase: 'idle',
  hasLease: false,
  hasJustHandedBack: false,
  inControl: false,
};
const front: ScreenContext = {
  isVisible: true,
  isLandscape: false,
  isAiRunning: false,
  asksInChat: false,
  handoff: null,
  headless: false,
  online: true,
};
const handoff = { id: 'h', device_id: 'mac', computer: '', reason: '' };
/**
 * The server's report alone can't tell whether this user or someone else has control.
 */
const inUse = { availability: { state: 'in_use' } };

// Order matters where problems overlap: "disabled" beats a permission failure, which in turn beats
// a stopped picture. Without an earlier live picture, "disconnected" still counts as reconnecting,
// but "reconnecting" counts as loading. The last two rows show that "in_use" is taken to mean this
// user right after handing back or while connecting.
test.each<[string, Partial<ScreenContext>, Partial<PictureAndControl>]>([
  ['live', {}, {}],
  ['offline', { online: false }, {}],
  ['offline', {}, { failure: 'DEVICE_OFFLINE' }],
  ['disabled', { availability: { state: 'disabled' } }, { failure: 'PERMISSION' }],
  ['permission', {}, { failure: 'PERMISSION', frameStatus: 'stopped' }],
  ['update-required', { availability: { state: 'update_required' } }, {}],
  ['recovery-required', {}, { failure: 'CONTROL_RECOVERY_REQUIRED' }],
  ['stopped', {}, { frameStatus: 'stopped' }],
  ['reconnecting', {}, { frameStatus: 'waiting' }],
  ['reconnecting', {}, { frameStatus: 'disconnected', hadLiveFrame: false }],
  ['loading', {}, { frameStatus: 'reconnecting', hadLiveFrame: false }],
  ['loading', {}, { size: null }],
  ['in-use', inUse, {}],
  ['live', inUse, { hasJustHandedBack: true }],
  ['live', inUse, { phase: 'connecting' }],
])('a screen is %s: %j %j', (expected, context, watched) =>
  expect(deriveScreen({ ...front, ...context }, { ...live, ...watched }).state).toBe(expected),
);

test('before anything is known, the state is "loading"', () => {
  const unknown = {
    hasFrame: false,
    controlling: false,
    frameStatus: 'waiting',
    hadLiveFrame: false,
  } as const;
  expect(connectedComputerState({ ...unknown, failure: null })).toBe('loading');
});

// A server without a screen can be online yet offers no action, as there is no picture to take
// over. A user in control can still hand back while the picture reconnects, but "done" needs both
// a handoff and a showing picture.
test.each<[string, string | null, Partial<ScreenContext>, Partial<PictureAndControl>]>([
  ['live computer.statusOnline', 'takeOver', {}, {}],
  ['working computer.statusAiWorking', 'takeOver', { isAiRunning: true }, {}],
  ['attention computer.statusNeedYou', 'takeOver', { isAiRunning: true, asksInChat: true }, {}],
  ['live computerScreen.controlling', 'handBack', { isAiRunning: true }, { inControl: true }],
  ['attention computer.statusNeedYou', 'done', { handoff }, { inControl: true }],
  ['attention computer.statusNeedYou', null, {}, { failure: 'PERMISSION' }],
  ['attention computer.statusNeedYou', null, {}, { isRecordingBlocked: true, size: null }],
  ['idle computer.statusReconnecting', 'handBack', {}, { frameStatus: 'waiting', inControl: true }],
  ['live computer.statusOnline', null, { headless: true }, { size: null }],
  ['idle computer.statusOffline', null, { headless: true, online: false }, {}],
])('the page says "%s" and offers %s: %j %j', (status, action, context, watched) => {
  // The const assertion makes this a tuple, which TypeScript needs to spread it into two
  // parameters.
  const now = [
    { ...front, ...context },
    { ...live, ...watched },
  ] as const;
  const { tone, label } = screenStatus(...now);
  expect([`${tone} ${label}`, screenAction(...now)]).toEqual([status, action]);
});

test('the keyboard may stay open in portrait, also while the picture reconnects', () => {
  const may = (context: Partial<ScreenContext>, watched: Partial<PictureAndControl> = {}) =>
    deriveScreen({ ...front, ...context }, { ...live, ...watched }).keyboardMayStayOpen;
  expect([may({}), may({}, { frameStatus: 'waiting' })]).toEqual([true, true]);
  expect([may({ isLandscape: true }), may({ online: false }), may({ isVisible: false })]).toEqual([
    false,
    false,
    false,
  ]);
  // Neither a known connection nor an earlier live picture suggests that the screen will come,
  // unlike the waiting case above, where both do.
  expect(may({ online: null }, { frameStatus: 'waiting', hadLiveFrame: false })).toBe(false);
});

test('a missing permission to record the screen is shown before most other problems', () => {
  const permission = { icon: 'desktop', body: 'liveFrame.screenPermission' };
  // The blocked recording replaces the spinner of "loading" and also gives "live" a panel, which
  // otherwise has none.
  expect([screenPanel('loading', true), screenPanel('live', true)]).toEqual([permission, permission]);
  expect(screenPanel('offline', true)).toMatchObject({ icon: 'away' });
  // A stopped picture can be requested again only when the computer isn't shared; "loading" has no
  // button in either case.
  expect([retryLabel('stopped', false), retryLabel('stopped', true), retryLabel('loading', false)]).toEqual([
    'liveFrame.viewAgain',
    null,
    null,
  ]);
});
