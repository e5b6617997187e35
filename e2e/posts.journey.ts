/*
 * Plays the community through as its users do: posting a file or photo, changing a post,
 * commenting, answering and deleting. A fresh app is started for every test and closed after it,
 * so posts and deletions don't carry over. Several accounts can open pages on the same app, and
 * what one does is checked on the other's page. Failures and delays are ordered through app.dev or
 * a Playwright route before the action they are meant for. Reloads in the middle of the work check
 * that drafts, chosen files and uploads are kept.
 */
import { readFileSync } from 'node:fs';
import { TALKED_ABOUT } from '@service/community/seededPosts';
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

/**
 * Takes the last match in document order when a name occurs more than once. The tests press
 * "Delete" in a menu and again in the question that follows through this same helper.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();

test('a file is posted from its share sheet; who changes one text of the post keeps the other', async () => {
  const anna = await app.open('/files', { size: PHONE });
  // Walks the same way twice with different results: the first time it leads to a new post, the
  // second time to the post that already exists for this file.
  const publish = async () => {
    await button(anna, 'More report.pdf').click();
    await anna.getByText('Share link').click();
    await button(anna, 'Community').click();
  };
  await publish();
  await anna.getByLabel('Add a title').fill('The weather');
  await anna.getByLabel("What's on your mind?").fill('All year');
  // Going back with text in the form has to raise the question first. Cancel returns to the form,
  // and Post then sends what was typed before.
  await anna.goBack();
  await anna.getByText('Discard changes?').waitFor();
  await button(anna, 'Cancel').click();
  await button(anna, 'Post').click();
  await anna.getByText('Posted to Community').waitFor();

  await publish();
  // Typed before the saved post has loaded.
  await anna.getByLabel('Add a title').fill('The weather at sea');
  await anna.getByText('Edit post').waitFor();
  // The new title was typed but not posted, so it has to come through the reload as a draft.
  await anna.reload();
  await anna.getByText('Edit post').waitFor();
  await button(anna, 'Post').click();
  await anna.getByText('Post updated').waitFor();
  // After a reload there is no page to go back to.
  await anna.getByText('The weather at sea').waitFor();

  await anna.goto(`${app.service.international}/community/compose`);
  await button(anna, 'Add a work or file').click();
  await button(anna, /^Tide table/).click();
  // The Remove button stands for a chosen file, so finding it again after the reload shows that
  // the choice was kept.
  await button(anna, 'Remove').waitFor();
  await anna.reload();
  await button(anna, 'Remove').waitFor();

  // Only the title was typed the second time. Ben seeing "All year" beside the new title shows
  // that the update did not empty the other text.
  const ben = await app.open('/friends?tab=community', { account: 'ben@example.com', size: PHONE });
  await ben.getByText('The weather at sea').waitFor();
  await ben.getByText('All year').waitFor();
});

test('a topic stands above its posts', async () => {
  const page = await app.open('/community/topic?name=Rowing');
  await button(page, 'More').waitFor();
  await page.getByRole('heading', { name: '# Rowing', exact: true }).waitFor();
});

test('two people talk below a post, and a comment goes with its answers', async () => {
  const path = `/community/${TALKED_ABOUT}`;
  // Waits for either 31 or 32 because both writers use it: the post starts with 30 comments, the
  // first one makes 31 and the answer makes 32. The way of sending can be replaced, as Dora does
  // with Enter.
  const say = async (page: Page, text: string, send = () => button(page, 'Send').click()) => {
    await page.getByRole('textbox').fill(text);
    await send();
    await button(page, 'Comment 31').or(button(page, 'Comment 32')).waitFor();
  };
  const anna = await app.open(path, { size: PHONE });
  await anna.getByText('Join the conversation').click();
  // The comment is saved, but the answer is lost.
  await app.dev('fail', { path: '/community/posts/*/comments', method: 'POST', drop: 1 });
  await say(anna, 'Does it work on lakes?');
  const ownComment = anna.getByRole('button', { name: /Does it work on lakes\?/ });
  // A comment without a box counts as lying at the screen's lower edge, so the check goes on until
  // its top is really within the phone's height.
  await becomes(async () => ((await ownComment.boundingBox())?.y ?? PHONE.height) < PHONE.height, true);

  const dora = await app.open(path, { account: 'dora@example.com', size: TABLET });
  // After a request from the author's page, the post doesn't offer another one.
  await button(dora, 'Ben').first().click();
  await button(dora, 'Add').click();
  await dora.getByText('Friend request sent').waitFor();
  await button(dora, 'Back').click();
  await button(dora, 'Sent').waitFor();
  // Choosing the comment makes the next text an answer to it. That link has to survive the reload
  // below, since the answer must later disappear together with this comment.
  await button(dora, /Does it work on lakes\?/).click();
  await dora.getByRole('textbox').fill('On ours');
  await dora.reload();
  await say(dora, 'On ours it does', async () => {
    await dora.keyboard.press('Enter');
  });

  // Back from another page, she sees new comments.
  await button(anna, 'Ben').first().click();
  // Makes sure that Anna has reached Ben's page; otherwise "Back" might be pressed while the post
  // is still shown.
  await anna.getByText(/\d+ posts$/).waitFor();
  await button(anna, 'Back').click();
  await anna.getByText('On ours it does').waitFor();
  await button(anna, /Does it work on lakes\?/).click({ button: 'right' });
  await button(anna, 'Delete').click();
  await anna.getByText('Delete this comment?').waitFor();
  // The first Delete only raised the question; this one answers it.
  await button(anna, 'Delete').click();
  // 30 + 1 comment + 1 answer − 2 deleted = 30. A second copy of the comment, made because its
  // answer got lost, would leave 31.
  await anna.getByText('Comments 30').waitFor();
  await anna.getByText('On ours it does').waitFor({ state: 'detached' });
  await dora.reload();
  await dora.getByText('Comments 30').waitFor();
  await dora.getByText('On ours it does').waitFor({ state: 'detached' });
});

test('a photo that is going up when the page is loaded anew goes up after all', async () => {
  const anna = await app.open('/community/compose', { size: PHONE });
  await button(anna, 'Add a work or file').click();
  await anna.getByRole('tab', { name: 'Files' }).click();
  // The reload comes before the upload has finished.
  await anna.route(/upload$/, () => {}, { times: 1 });
  const chooser = anna.waitForEvent('filechooser');
  // Both waits are set up before the click, as the chooser or the request could otherwise pass
  // unseen.
  const upload = anna.waitForRequest(/upload$/);
  await button(anna, 'Choose a photo').click();
  await (await chooser).setFiles('service/files/seeds/garden.jpg');
  // The reload must not come before the request has started, or there would be no upload to
  // interrupt. The route's empty handler leaves that request hanging, and times: 1 lets the next
  // attempt through.
  await upload;
  await anna.reload();
  await button(anna, 'Remove').waitFor();
});

test('a photo can be posted though the end of its file is damaged', async () => {
  const anna = await app.open('/community/compose', { size: PHONE });
  await button(anna, 'Add a work or file').click();
  await anna.getByRole('tab', { name: 'Files' }).click();
  const chooser = anna.waitForEvent('filechooser');
  await button(anna, 'Choose a photo').click();
  const whole = readFileSync('service/files/seeds/garden.jpg');
  // subarray(0, -2000) keeps everything but the last 2000 bytes, and four other bytes take their
  // place. The beginning of the picture stays intact and only its end is broken.
  const buffer = Buffer.concat([whole.subarray(0, -2000), Buffer.from('ff020010', 'hex')]);
  await (await chooser).setFiles({ name: 'garden.jpg', mimeType: 'image/jpeg', buffer });
  await button(anna, 'Remove').waitFor();
});

test('a photo that was discarded with its post stays away from the next one', async () => {
  const anna = await app.open('/friends?tab=community', { size: PHONE });
  await button(anna, 'Post').click();
  await anna.getByLabel('Add a title').fill('My garden');
  await button(anna, 'Add a work or file').click();
  await anna.getByRole('tab', { name: 'Files' }).click();
  const upload = { path: '/knowledge-base/upload', method: 'POST' };
  // Holding the upload for three seconds leaves time to close the form and discard the post while
  // the progress bar is still showing.
  await app.dev('fail', { ...upload, delayMs: 3000 });
  const chooser = anna.waitForEvent('filechooser');
  await button(anna, 'Choose a photo').click();
  const stored = anna.waitForResponse(/upload$/);
  await (await chooser).setFiles('service/files/seeds/garden.jpg');
  await anna.getByRole('progressbar').waitFor();
  await button(anna, 'Close').click();
  await button(anna, 'Discard').click();
  // The upload ends only after the post was discarded, which is the moment when a late result
  // could slip into the next post.
  await stored;
  // That something does not appear can't be waited for, so the page gets half a second to handle
  // the late answer.
  await anna.waitForTimeout(500);
  await button(anna, 'Post').click();
  // The new form has to be drawn before the count, because count() doesn't wait and would find 0
  // on an empty page.
  await anna.getByLabel('Add a title').waitFor();
  expect(await button(anna, 'Remove').count()).toBe(0);
});

test('what was written below a post that is deleted meanwhile can still be copied', async () => {
  const path = `/community/${TALKED_ABOUT}`;
  const anna = await app.open(path);
  await anna.getByRole('textbox').fill('It does not know our lake');
  const ben = await app.open(path, { account: 'ben@example.com' });
  await button(ben, 'More').click();
  await button(ben, 'Delete').click();
  await ben.getByText('Delete this post?').waitFor();
  await button(ben, 'Delete').click();
  // Ben's page leaves the post once it is deleted. Sending from Anna's page earlier could still
  // succeed.
  await ben.waitForURL('**/contacts*');
  await button(anna, 'Send').click();
  await anna.getByText('This post no longer exists').waitFor();
  // The text has to outlast both the failed sending and a reload, though its post is gone.
  await anna.reload();
  await anna.getByText('It does not know our lake').waitFor();
});
