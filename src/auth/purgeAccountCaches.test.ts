import * as pictures from '@test/platform/pictures/pictureCache';
import { storedTexts } from '@test/platform/storage/keyValueStorage';
import { quickTime } from '@test/quickTime';
import { finishPurges, purgeAccountCaches } from './purgeAccountCaches';

const time = quickTime();
const NOTE = 'duriv.purging.caches';

test('a purge that never ends blocks nothing, and the next start tries again', async () => {
  const clear = jest.spyOn(pictures, 'clearPictureCache').mockReturnValueOnce(new Promise(() => {}));
  let isDone = false;
  void purgeAccountCaches().then(() => {
    isDone = true;
  });
  await time.until(() => isDone, 1000);
  expect(storedTexts()).toHaveProperty([NOTE]);
  await finishPurges();
  expect(clear).toHaveBeenCalledTimes(2);
});
