import { startClient, until } from '@test/accountClient';
import { liveService } from '@test/liveService';

const service = liveService();

test('unsaved texts of a project that another device deletes become one loose draft', async () => {
  const { api, queryClient, session, leave } = await startClient(service.origins().international, undefined, {
    follows: false,
  });
  const drafts: typeof import('@/composer/drafts/composerDrafts') = require('@/composer/drafts/composerDrafts');
  const names: typeof import('@/composer/drafts/projectDrafts') = require('@/composer/drafts/projectDrafts');
  const { emptyDraft }: typeof import('@/composer/drafts/draft') = require('@/composer/drafts/draft');
  const { rescueProjectTexts }: typeof import('./rescueProjectTexts') = require('./rescueProjectTexts');
  const userId = session.getUserId();
  const stop = rescueProjectTexts();
  const readList = () => queryClient.fetchQuery({ queryKey: ['projects'], queryFn: api.listProjects });
  const write = (name: string, text: string) =>
    drafts.keepComposerDraft(userId, name, { ...emptyDraft(), text });
  const textOf = (name: string) => drafts.readComposerDraft(userId, name)?.text;

  const [lost, kept] = [await api.createProject('Lost'), await api.createProject('Kept')];
  write(names.textDraft(lost.id), 'Half a page');
  write(names.textTitleDraft(lost.id), 'Harbours');
  write(names.textDraft(kept.id), 'Of another project');
  await api.deleteProject(lost.id);
  await readList();

  await until(() => !textOf(names.textDraft(lost.id)));
  expect(textOf(drafts.looseDraftName(lost.id))).toBe('Harbours\n\nHalf a page');
  expect(textOf(names.textDraft(kept.id))).toBe('Of another project');
  stop();
  leave();
});
