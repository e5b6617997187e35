/*
 * Chooses the script that answers a message. Three checks on the form of the message come first:
 * an app to edit, a routine, and a requested error. After them a table is searched for words
 * within the message, and a message that fits nothing gets the plain reply.
 */
import { bots, plan, steps, thinking, wait } from './activity';
import { agents } from './agents';
import { buildApp, buildChange, buildFail, buildFile, buildSong, buildVideo } from './builds';
import { app, bot, calculator, calendar, cards, skill } from './cards';
import { cloudComputer, cloudComputerWaits, cloudGoesOn, computer, computerGoesOn } from './computers';
import { charts, deck, map, moreCharts } from './documents';
import { editApp } from './editApp';
import { files } from './files';
import { drop, hold, long, plain, slow, storageFull } from './plain';
import { ask, askLater, askWordily, confirm, form, pageConfirm, signIn, signInCode } from './questions';
import { asksForRoutine, routine } from './routines';
import { ReplyFailure, type Script } from './scene';
import { media, sources } from './sources';
import { chores, image, tools } from './steps';
import { teach } from './teach';

/** Words in a message choose the script of its reply; the first match counts. */
const SCRIPTS: readonly (readonly [words: string, script: Script])[] = [
  ['demo slow', slow],
  ['demo long', long],
  ['demo tools', tools],
  ['demo steps', steps],
  ['demo chores', chores],
  ['demo thinking', thinking],
  ['demo agents', agents],
  ['demo plan', plan],
  ['demo wait', wait],
  ['demo bots', bots],
  ['demo image', image],
  ['demo build file', buildFile],
  ['demo build video', buildVideo],
  ['demo build song', buildSong],
  ['demo build app', buildApp],
  ['demo build change', buildChange],
  ['demo build fail', buildFail],
  ['demo files', files],
  ['demo sources', sources],
  ['demo media', media],
  ['demo ask later', askLater],
  ['demo ask wordily', askWordily],
  ['demo ask', ask],
  ['demo calculator', calculator],
  ['demo cards', cards],
  ['demo charts', charts],
  ['demo more charts', moreCharts],
  ['demo deck', deck],
  ['demo map', map],
  ['demo app', app],
  ['demo skill', skill],
  ['demo calendar', calendar],
  ['demo routine', routine],
  ['demo bot', bot],
  ['demo confirm', confirm],
  ['demo sign-in code', signInCode],
  ['demo sign-in', signIn],
  ['demo form', form],
  ['demo page confirm', pageConfirm],
  ['demo computer', computer],
  ['demo cloud computer waits', cloudComputerWaits],
  ['demo cloud computer', cloudComputer],
  // The app's own messages when the user gives back the computer or the browser.
  ['resume control there', computerGoesOn],
  ['先恢复控制', computerGoesOn],
  ['handed it back to you', cloudGoesOn],
  ['交还给你了', cloudGoesOn],
  ['demo teach', teach],
  ['demo hold', hold],
  ['demo drop', drop],
  ['demo storage full', storageFull],
];

/**
 * Only chooses: the script is returned, not run, so the caller supplies the scene.
 */
export function scriptFor(prompt: string): Script {
  // This comes before the table, so a demo phrase in the text around the block does not change the
  // choice. The s flag allows line breaks within the block.
  if (/<qelapp>.*"intent":"edit"/s.test(prompt)) return editApp;
  // A message that begins with the routine template stays a routine even if its task contains
  // words such as "demo ask".
  if (asksForRoutine(prompt)) return routine;
  // The code ends at the first character that is not a letter, digit or underscore: "demo error
  // rate_limit" gives RATE_LIMIT. Without a code the search goes on to the table.
  const code = /demo error (\w+)/.exec(prompt)?.[1];
  if (code) {
    return async ({ say }) => {
      // Some text goes out before the failure, so the reply breaks off after it has begun.
      await say('I begin, and then ');
      throw new ReplyFailure(code.toUpperCase());
    };
  }
  // The search is case-sensitive and stops at the first hit, so a longer phrase must stand before
  // a shorter one that it contains: "demo ask later" before "demo ask", "demo bots" before "demo
  // bot". In the other order the longer one could not be reached.
  return SCRIPTS.find(([words]) => prompt.includes(words))?.[1] ?? plain;
}
