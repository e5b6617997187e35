/*
 * Shows files in a reply: a link for each sample, links to files that are gone, and cards for made
 * files. The samples are really placed in the conversation's files, while the cards only describe
 * finished jobs.
 */
import { seededFileId } from '../../files/state';
import { SAMPLES } from '../../samples/samples';
import { block, type Script } from './scene';

export const files: Script = async ({ say, turn, service }) => {
  const { id } = turn.conversation;
  // The whole path is encoded, so "made/expired.pdf" has the text "expired.pdf" and the query
  // value "made%2Fexpired.pdf".
  const link = (path: string) => {
    const name = path.split('/').at(-1);
    return `- [${name}](/api/sandbox/${id}/files/download?path=${encodeURIComponent(path)})\n`;
  };
  await say('One of each:\n\n');
  // Each file is placed before its link is said, and the link uses the path that placeMade
  // returns.
  for (const [name, make] of SAMPLES) {
    await say(link(await service.files.placeMade(id, name, await make())), 2000);
  }

  // Only this path is entered as expired; the deleted one has no record here.
  const expired = { conversationId: id, path: 'made/expired.pdf' };
  service.state.files.expired.push(expired);
  await say(`\nNo longer there:\n\n${link('made/deleted.pdf')}${link(expired.path)}`, 2000);

  const card = (fileId: string, name: string, file: string) =>
    block('qelbuild', {
      jobId: `sample-${name}`,
      resourceType: 'file',
      kind: 'generate',
      conversationId: id,
      title: name,
      status: 'done',
      steps: [],
      fileId,
      fileExt: name.split('.').at(-1),
      file: { file, name, ext: name.split('.').at(-1), conversation_id: id },
    });
  await say('\nA page as such, and a note with three versions:\n\n');
  await say(card('', 'tides.html', 'made/tides.html'), 2000);
  const notes = service.state.files.library.find((one) => one.id === seededFileId(3));
  // The jobId must equal the one that card() builds from the name "notes.md". A file of another
  // account is left unchanged.
  if (notes?.accountId === turn.conversation.ownerId) {
    notes.shownIn = [...(notes.shownIn ?? []), { conversationId: id, jobId: 'sample-notes.md' }];
  }
  await say(card(seededFileId(3), 'notes.md', ''), 2000);
};
