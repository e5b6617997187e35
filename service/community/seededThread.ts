/*
 * Builds a fixed discussion below the post that TALKED_ABOUT names. Author, text, parent and time
 * all follow from a comment's place in the list, apart from two exceptions: one comment by ANNA
 * and one whose parent doesn't exist.
 */
import { ANNA, BEN, CLEO, DORA, EMIL, FINN } from '../account/seededAccounts';
import { MINUTE, serverTime } from '../core/time';
import { TALKED_ABOUT } from './seededPosts';
import type { Comment } from './state';

const id = (number: number) => `c5000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

const PEOPLE = [CLEO, DORA, EMIL, FINN, BEN] as const;
/**
 * Five texts taken in steps of two come up in the order 0, 2, 4, 1, 3 before they repeat.
 */
const WORDS = [
  'It woke me at five. Thank you, I think.',
  'Does it know the lake behind the mill, too?',
  'Mine says “stay in bed” since Monday.',
  'Could it also tell when the ferry comes by?',
  'Best thing on my phone.',
] as const;

/** Thirty comments in threads of three: a comment, an answer, and an answer to that. */
export const seededThread = (): Comment[] =>
  Array.from({ length: 30 }, (_, place): Comment => {
    // Answers point to the first comment of their thread, not to the one before: place 5 has step
    // 2, so its parent is number 5 + 1 - 2 = 4, which is place 3.
    const step = place % 3;
    const authorOf = (of: number) => PEOPLE[of % PEOPLE.length] ?? BEN;
    return {
      id: id(place + 1),
      postId: TALKED_ABOUT,
      authorId: place === 4 ? ANNA : authorOf(place),
      // Comment 29 answers one that was deleted.
      parentId: step === 0 ? null : place === 28 ? id(999) : id(place + 1 - step),
      replyTo: step === 0 ? null : authorOf(place - 1),
      body: WORDS[(place * 2) % WORDS.length] ?? '',
      at: serverTime(Date.now() - (90 - place * 3) * MINUTE),
    };
  });
