/*
 * Checks which address a build's card opens. The revision request is stubbed, `findRevision` and
 * `builtFile` turn its answer into a file, and `viewerItem` gives the address that is compared.
 */
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { jobFromMessage } from './buildJob';
import { builtFile, findRevision, viewerItem } from './builtFile';

const body = {
  jobId: 'j',
  resourceType: 'file',
  status: 'done',
  conversationId: 'c',
  fileId: '7',
  file: { file: 'made/a.html', name: 'a.html' },
};
/**
 * The newest version has no `job_id`, so the card must open version 3, which job `j` wrote, and
 * not simply the first or highest one.
 */
const revisions = { items: [{ version: 5 }, { version: 3, job_id: 'j' }] };

test.each([
  ['the version that the job wrote', revisions, /file_id=7&rev=3&_cache_v=j$/],
  [
    'the same version through a shared chat',
    { ...revisions, shared: true },
    /file_id=7&rev=3&_cache_v=j&conversation_id=c$/,
  ],
  ['the file of the chat, where the library shares another', { shared: true }, /path=made%2Fa.html$/],
  ['the file of the chat, where the library has none', new ApiError(404, 'Gone'), /path=made%2Fa.html$/],
])('a card opens %s', async (_, answer, address) => {
  const request = jest.spyOn(api, 'kbRevisions');
  // `findRevision` turns the 404 into an unusable revision instead of throwing, so `builtFile`
  // empties the library id and the chat path is used.
  if (answer instanceof Error) request.mockRejectedValue(answer);
  else request.mockResolvedValue(answer);
  const file = builtFile(body, jobFromMessage(body), 'A', await findRevision('7', 'j', 'c'));
  expect(viewerItem(file)).toMatchObject({ kind: 'html', uri: expect.stringMatching(address) });
});

test.each(['7', ''])(
  'a song opens with its position bar, not as a voice note (library id "%s")',
  (fileId) => {
    // Id "7" goes through the library preview and "" through the chat address: both must set
    // `library`.
    const song = { ...body, fileId, file: { file: 'made/song.mp3', name: 'song.mp3' } };
    expect(viewerItem(builtFile(song, jobFromMessage(song), 'Song'))?.library).toBe(true);
  },
);
