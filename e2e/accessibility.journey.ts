/*
 * Lists screens of the app, from the sign-in to the composer of a post, and hands them to
 * `testAccessibility` in one call. Addresses of seeded chats, rooms, links and posts are taken
 * from the service's own constants, so they follow when a seed's id changes.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { TALKED_ABOUT } from '@service/community/seededPosts';
import { SEEDED_ROOMS } from '@service/rooms/state';
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import { TABLET } from './app';
import { DARK, LIGHT, testAccessibility } from './testAccessibility';

const SAMPLES = `/chat/${SEEDED_CHATS.samples}`;

// A row holds a title, a path, the names that lead on from there in order, a text of the screen
// that is meant, and options such as DARK or a visit without an account.
testAccessibility([
  ['the sign-in', '/login', [], 'Get code', { account: null }],
  ['a new chat beside the sidebar', '/', [], 'Welcome back, Anna', { size: TABLET }],
  ['the drawer', '/', ['Menu'], 'Files & creations', DARK],
  ['what can be attached', '/', ['Add attachment'], 'Photos', LIGHT],
  ['the skills to choose from', '/', [/^Skills/], 'Slides', DARK],
  ['a chat with a row of every kind', SAMPLES, [], 'Lisbon has seven hills.', LIGHT],
  ['messages that are picked', SAMPLES, ['Share'], '2 selected', DARK],
  ['a menu', SAMPLES, ['More'], 'Rename', LIGHT],
  ['the viewer', SAMPLES, [/^Play video/], '2 / 3', DARK],
  ['a room', `/rooms/${SEEDED_ROOMS.ben}`, [], 'I bring the bread.', LIGHT],
  ['a chat that somebody shares', `/web/s/${SEEDED_LINKS.chat.open}`, [], 'Thank you!', LIGHT],
  ['who may open a file', '/files', [/^More report.pdf/, 'Share link'], 'Who can open', DARK],
  ['the friends', '/friends', [], 'Awaiting their accept', DARK],
  ['a post with its comments', `/community/${TALKED_ABOUT}`, [], 'Comments 30', DARK],
  ['what can be posted', '/community/compose', ['Add a work or file'], 'Tide table', LIGHT],
]);
