/*
 * Follows slides from the service's answer through download and storage to the list that
 * getShowcase returns, also after a restart. Each test begins with a reset service, newly loaded
 * modules and a reset file system. `app` is replaced after each simulated restart, so that calls
 * reach the modules of the current run. The last test only calls readShowcase and downloads
 * nothing.
 */
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import { restartApp } from '@test/restartApp';

const service = liveService();
const time = quickTime();

function loadModules() {
  return {
    ...(require('./showcaseStore') as typeof import('./showcaseStore')),
    ...(require('./showcaseSync') as typeof import('./showcaseSync')),
    ...(require('./showcaseAnswer') as typeof import('./showcaseAnswer')),
    ...(require('./shownPoster') as typeof import('./shownPoster')),
    ...(require('@test/platform/files/fileSystem') as typeof import('@test/platform/files/fileSystem')),
  };
}
let app: ReturnType<typeof loadModules>;
beforeEach(async () => {
  await service.reset();
  restartApp();
  app = loadModules();
  app.resetFileSystem();
});
const slideIds = () => app.getShowcase('en').map(({ id }) => id);
/**
 * The ids that getShowcase returns while no downloaded set is in use.
 */
const BUILT_IN = ['agent', 'video', 'global-search'];

test('new slides are downloaded in advance, appear once no poster is open, and stay for the next start', async () => {
  // An open poster holds back the change: both files get downloaded, but the built-in slides stay
  // until `close` is called.
  const close = app.noteUpdateScreen();
  const sync = app.syncShowcase('en');
  await time.until(() => Object.keys(app.filesOnDisk()).length === 2, 0);
  await time.rest();
  expect(slideIds()).toEqual(BUILT_IN);
  close();
  await sync;
  expect(slideIds()).toEqual(['harbour', 'garden']);

  restartApp();
  app = loadModules();
  // No sync runs after this restart, so the slides can only come from storage and the files on
  // disk.
  await app.loadShowcases();
  expect(slideIds()).toEqual(['harbour', 'garden']);
  const [slide] = app.getShowcase('en');
  app.noteShownSlide(slide ?? null);
  // The image is left out until its address has been noted as decoded; until then only the
  // background colour is returned.
  expect(await app.reloadPoster()).toEqual({ bg: '#16324f' });
  app.notePosterDecoded(slide?.uri ?? '');
  expect(await app.reloadPoster()).toEqual({ bg: '#16324f', image: slide?.uri });

  // Android has cleared the cache.
  restartApp();
  app = loadModules();
  // Only the files are gone. The stored set is still there, but loadShowcases drops it because its
  // pictures are missing.
  app.resetFileSystem();
  await app.loadShowcases();
  expect(slideIds()).toEqual(BUILT_IN);
});

test('if a picture can’t be loaded, the old slides stay and no partial file is left', async () => {
  // The harbour picture is fetched before this one, so it is already complete when the sync fails.
  // It stays on disk, and the next attempt needn't load it again.
  await service.fail({ path: '/app/showcase/garden.png', status: 404 });
  await app.syncShowcase('en');
  expect(slideIds()).toEqual(BUILT_IN);
  expect(Object.keys(app.filesOnDisk())).toEqual([expect.stringMatching(/winter\/en\/harbour\.png$/)]);
});

test('readShowcase leaves out invalid slides and unsafe addresses', () => {
  const slide = (id: string, image: string, more = {}) => ({ id, image, ...more });
  const { international } = service.origins();
  const read = (slides: object[], set = 'spring') => app.readShowcase({ set, lang: 'xx', slides }, 'en');
  // Three of the six are left out: the second "a" is a duplicate, "../up" isn't a valid id, and
  // "b" uses http outside our service. The first title is trimmed before it is cut to 80
  // characters, so its leading space doesn't count.
  expect(
    read([
      slide('a', 'https://cdn.example/A.PNG?v=1', { bg: '#ABCDEF', title: ` ${'x'.repeat(100)}` }),
      slide('a', '/api/twice.png'),
      slide('../up', '/api/up.png'),
      slide('b', 'http://cdn.example/b.png'),
      slide('c', 'api/c.gif', { bg: 'red' }),
      slide('d', '/d.jpg'),
    ]),
  ).toMatchObject({
    dir: 'showcase/spring/en/',
    slides: [
      { file: 'showcase/spring/en/a.png', bg: '#abcdef', title: 'x'.repeat(80) },
      { image: `${international}/api/c.gif`, file: 'showcase/spring/en/c.webp', bg: '#15151a' },
      { image: `${international}/d.jpg` },
    ],
  });
  expect(read(Array.from({ length: 14 }, (_, place) => slide(`s${place}`, '/s.png')))?.slides).toHaveLength(
    12,
  );
  // The set name becomes a folder name, so a bad one rejects the whole answer and not just one
  // slide.
  expect(read([slide('a', '/a.png')], '../spring')).toBeNull();
  expect(read([])).toBeNull();
});
