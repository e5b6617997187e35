/*
 * Two scripts that fill a reply with rich content: cited statements in one, and pictures, a video,
 * further markdown, cards and a file in the other. Both write through the functions of the scene
 * they are given. Files are placed in the turn's conversation first, because the text and blocks
 * that follow refer to them by path.
 */
import { platformCardId } from '../../cards/platformCards';
import { SEEDED_SOURCES } from '../../sources/state';
import { block, type Script } from './scene';

/**
 * Joins the tags without a separator, so two ids give two tags back to back. Ids enter the JSON
 * unescaped and must therefore hold no quotes or backslashes.
 */
const cite = (...ids: readonly string[]) => ids.map((id) => `<qelciteg>{"id":"${id}"}</qelciteg>`).join('');

/** Statements with one or several sources, an earlier message as a source, and a missing one. */
export const sources: Script = async ({ say }) => {
  const { reefs, reefsAgain, several, earlier, gone } = SEEDED_SOURCES;
  await say(
    `Corals can come back within a few years.\n\n- Divers counted **1,250 new colonies** on one reef.${cite(reefs, reefsAgain)}\n` +
      `- At 26 degrees, young colonies grow by 14 % a year.${cite(several)}\n` +
      `- You asked about this before.${cite(earlier)}\n\nAbove 29 degrees they hardly grow.${cite(several, gone)}`,
  );
};

/** Further markdown, for sharing the reply as a picture. */
const PLAN = `## A plan

| Place | Distance | Opens |
| :-- | --: | :-: |
| Lighthouse | 3.2 km | 9:00 |
| 老市场 | 0.4 km | Saturday |

$$
t = \\frac{s}{v} + n
$$

- [x] Shoes
- [ ] Tickets`;

export const media: Script = async ({ say, step, pause, turn, service }) => {
  // The path is encoded because it is a query value: made/gone.jpg becomes made%2Fgone.jpg. As the
  // address already has a query, the video link can append &kind=video.
  const address = (path: string) =>
    `/api/sandbox/${turn.conversation.id}/files/download?path=${encodeURIComponent(path)}`;
  const picture = address(service.files.placeSeed(turn.conversation.id, 'coast.jpg'));
  const video = address(service.files.placeSeed(turn.conversation.id, 'clip.mp4'));
  const drawing = step('generate_image', { prompt: 'The coast in the evening' });
  await pause(600);
  drawing.end({ status: 'success', download_link: picture });
  await say(
    `A picture of this chat:\n\n![The coast](${picture})\n\nOne of another site:\n\n` +
      `![A garden](https://pictures.example.com/garden.jpg)\n\nOne that is gone:\n\n![Gone](${address('made/gone.jpg')})\n\n` +
      `And a video:\n\n![Waves](${video}&kind=video)`,
  );
  await say(`\n\n${PLAN}\n\n`);
  for (const number of [1, 2]) await say(`${block('qelplatform', { id: platformCardId(number) })}\n\n`);
  const plan = service.files.placeSeed(turn.conversation.id, 'report.pdf');
  step('my_files', { path: plan, title: 'Plan for two days' }).end({ ok: true });
  await say('The plan is also there as a file.\n\n');
  await say(block('qelmap', { q: 'Lighthouse, Harbour Street', name: 'Lighthouse' }));
  const file = {
    file: plan,
    name: 'Plan for two days.pdf',
    ext: 'pdf',
    conversation_id: turn.conversation.id,
  };
  // The path from placeSeed serves here as job id and as the file's path, and matches the path of
  // the my_files step above.
  await say(block('qelbuild', { jobId: plan, resourceType: 'file', status: 'done', title: file.name, file }));
};
