import { keepLooseDraft, looseTexts } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { cacheFolder, fileInfo, writeText } from '@/platform/files/fileSystem';
import { deleteUnsent } from './unsentTexts';

test('an unsent text that is deleted takes its recording along', async () => {
  const uri = `${cacheFolder}take.wav`;
  await writeText(uri, 'What was said');
  keepLooseDraft('ana', { ...emptyDraft(), id: 'lost', take: { uri, base: '', release: 'text' } });
  await deleteUnsent('ana', { key: 'lost', id: 'lost', isInChat: false, text: '', project: '' });
  await new Promise(setImmediate);
  expect([looseTexts('ana'), (await fileInfo(uri)).exists]).toEqual([[], false]);
});
