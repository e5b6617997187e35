/**
 * Holds the word lists from which the headline code builds its patterns and lookup sets. Each list
 * is written as one text: line breaks collapse to spaces and ", " separates the entries, so a
 * phrase may run over two lines, but a comma after the last entry would stay attached to it.
 * `anyOf` puts entries into regular expressions unescaped, and the sets are compared with
 * lowercased words, so English entries should be plain lowercase text.
 */
const list = (words: string): readonly string[] => words.trim().replace(/\s+/g, ' ').split(', ');

export const ADVERBS = list(`
  also, now, first, then, just, still, probably, quickly, again, really, actually, briefly, carefully,
  instead, finally, next, simply, properly, definitely, likely, perhaps, maybe, only, even, certainly,
  immediately, directly, manually, safely, explicitly, specifically, separately, clearly, mainly, mostly,
  already, soon, further, rather, ideally, honestly, quietly, eventually, temporarily, deliberately
`);

export const MODALS = list(`
  will, would, should, need to, must, have to, want to, can, could, might, may, plan to, intend to, like to,
  shall, ought to, get to, try to, hope to, aim to, mean to, decide to, prefer to, have got to, had better,
  better
`);

export const FILLERS = list(`
  ok, okay, alright, all right, hm, so, now, well, actually, first, firstly, next, then, finally, also,
  still, again, right, wait, great, good, yes, no, oh, ah, anyway, besides, meanwhile, overall, but, and,
  or, plus, however, though, alternatively, instead, otherwise, honestly, basically, importantly, ideally,
  fortunately, unfortunately, luckily, clearly, obviously, apparently, presumably, hopefully, interestingly,
  specifically, practically, realistically, technically, separately, additionally, similarly, likewise,
  regardless, yet, perfect, sure, cool, nice, oops, ugh, in short, in any case, either way, that said, on
  second thought, on reflection
`);

/** A sentence that opens with one of these names its main verb only later: "For the tests I'll use …". */
export const SUBORDINATE_OPENERS = list(`
  since, given, because, as, if, with, after, before, while, although, though, once, now that, for, on, in,
  regarding, about, as for, to, when, whenever, until, unless, without, having, looking at, based on,
  thinking about, beyond, other than, besides, apart from, rather than, instead of
`);

/** Of these words, the ones that begin a whole clause, up to a comma: "Because the upload fails, …". */
export const LEAD_SUBORDINATORS = list(`
  since, given, because, as, after, before, while, although, though, once, now that, when, whenever, until,
  unless, if, having, based on
`);

export const OPINION_VERBS = list(`
  think, believe, guess, reckon, suspect, suppose, bet, figure, feel like
`);

export const IRREGULAR_PARTICIPLES = list(`
  found, made, run, got, built, sent, kept, done, seen, read, set
`);

/** Words that end in -ing but aren't verbs. */
export const NON_VERBS = list(`
  thing, something, anything, everything, nothing, string, during, morning, evening, king, ring, bring,
  sing, wing, spring, ceiling
`);

/**
 * In a phrase of more than ten words, a word in -ing after one of these starts an addition, even
 * if the linking word is in FUNCTION_WORDS too. The linking word goes as well: "Checking the
 * upload limits in the settings file before changing the old value" ends at "file".
 */
export const LINKING_WORDS = list(`
  by, without, after, before, while, when, since, via, and, or, then, plus
`);

/** A headline doesn't end with one of these. */
export const FUNCTION_WORDS = list(`
  the, a, an, this, that, these, those, its, my, our, their, his, her, your, each, every, any, some, no,
  not, of, for, to, at, with, from, into, onto, about, under, between, among, across, toward, towards,
  against, without, within, via, per, than, rather, instead, as, like, unlike, and, or, but, nor, so, if,
  whether, when, while, where, because, since, although, though, unless, until, before, after, once, is,
  are, was, were, am, be, been, being, do, does, did, has, have, had, will, would, can, could, should,
  might, may, must, shall, also, still, just, even, already, always, never, only, now, then, actually,
  explicitly, really, simply, probably, basically, clearly, maybe, perhaps, likely, definitely, certainly,
  currently, directly, manually, carefully, properly, quickly, briefly, finally, first, next, again, quite,
  pretty, very, too, more, most, less, least, both, either, neither, such, how, what, which, who, whom,
  whose, why, by, worth, able, unable, supposed, due, according, exactly, precisely, roughly, entirely,
  completely, fully, partly, partially, slightly, somewhat, especially, particularly, mainly, largely
`);

/** A word in -ing belongs to the phrase when it follows one of these: "keep checking". */
export const GERUND_TAKERS = list(`
  keep, keeps, kept, keeping, start, starts, started, stop, stops, stopped, avoid, avoids, avoided,
  consider, considers, considered, mind, enjoy, risk, involve, involves, mean, means, suggest, suggests,
  recommend, recommends, require, requires, include, includes, prefer, prefers, finish, finished, imagine,
  resist, practice, quit, try, tries, tried, go, goes, went, come, comes, came, get, gets, got, worth, of,
  than, like, is, are, was, were, am, be, been, being, not, no, still, just, even, already, always, never,
  only, now
`);

/** A long headline may be cut before one of these. */
export const CUT_WORDS = list(`
  that, which, who, whom, whose, where, when, whenever, while, because, since, so, but, and, or, nor, yet,
  with, without, for, to, by, as, than, if, unless, until, after, before, from, into, onto, about, over,
  under, through, via, using, given, despite, although, though, whether, rather, instead, like, unlike, per,
  versus, vs, at, on, in, of, across, between, among, against, toward, towards, within, around, along,
  behind, beyond, except, plus, then
`);

/** "running", not "runing". */
export const DOUBLING_VERBS = list(`
  run, get, set, put, cut, let, sit, hit, stop, plan, map, scan, dig, drop, ship, skip, swap, wrap, trim,
  split, begin, commit, submit, omit, rerun, grab, drag, tap, step, chat, pin, tag, log, nod, rub, shop,
  slip, snap, spin, strip, trap, trip, zip, unzip, flag, plug, shut, upset, forget, regret, transfer,
  control, quit, grep, prep, flip, clip, skim, sum, plot, spot, fit, chop, crop, pop, top, shrug, rig, snag,
  debug, input, output, reset, offset
`);

/**
 * Base forms only; irregular past forms are in IRREGULAR_VERBS. "double-check" and its like need
 * the hyphen, because `englishHeadline` joins "double check" that way before it looks for a verb,
 * and its verb pattern takes no spaces.
 */
export const VERBS = list(`
  run, use, check, take, make, see, look, try, add, update, fix, push, pull, open, close, send, read, write,
  test, verify, confirm, compare, build, deploy, restore, delete, remove, create, start, stop, wait, move,
  copy, save, set, get, put, find, show, keep, return, retry, rerun, record, capture, measure, apply, merge,
  commit, scan, search, grep, query, ask, reply, answer, mention, note, explain, give, report, summarize,
  clean, restart, reload, install, launch, load, render, draw, print, log, list, view, review, inspect,
  trace, debug, patch, edit, change, swap, switch, replace, rename, sync, upload, download, share, export,
  import, tap, click, type, scroll, select, drag, press, enter, exit, tell, work, consider, weigh, decide,
  plan, map, dig, go, come, call, pass, mark, clear, recheck, rebuild, redo, reopen, resend, revert, reset,
  wrap, finish, handle, realize, notice, wonder, recall, remember, worry, count, compute, calculate, derive,
  solve, prove, estimate, simplify, expand, factor, split, combine, group, sort, filter, parse, format,
  convert, translate, draft, outline, structure, organize, prepare, pick, choose, focus, lean, stick, avoid,
  skip, drop, trim, cut, shorten, reuse, adapt, adjust, tweak, refine, polish, flag, warn, remind, suggest,
  recommend, offer, propose, clarify, browse, fetch, ping, poll, settle, land, ship, publish, release,
  sketch, design, rewrite, reread, revisit, reconsider, rethink, tally, sum, walk, step, track, match,
  align, insert, append, attach, include, exclude, ensure, generate, wire, hook, port, mirror, cache, store,
  migrate, bump, pin, guard, emit, stream, encode, decode, escape, normalize, validate, assert, mock, stub,
  profile, watch, observe, monitor, notify, post, resize, crop, scale, rotate, collapse, toggle, hide,
  reveal, enable, disable, block, allow, grant, revoke, approve, reject, accept, cancel, abort, kill, spawn,
  clone, rebase, stash, bundle, compile, lint, upgrade, downgrade, follow, lay, double-check, cross-check,
  sanity-check, spot-check, re-run, frame, phrase, word, respond, address, tackle, cover, skim, scope,
  narrow, broaden, extend, limit, cap, restructure, reorganize, reformat, label, tag, total
`);

/**
 * Removed repeatedly, each with the punctuation after it: "好的，那么我需要检查设置" becomes "检查设置" once "我需要"
 * is gone too. Both OK and ok are listed because the Chinese patterns are case-sensitive.
 */
export const ZH_FILLERS = list(`
  好的, 好, 嗯, 那么, 所以, 接下来, 接着, 然后, 首先, 其次, 最后, 现在, 另外, 此外, 其实, 总之, 不过, 但是, 看来, OK, ok
`);

/**
 * Dropped only after 我 or 我们, and several in a row: "我还需要先检查设置" becomes "检查设置".
 */
export const ZH_MODALS = list(`
  先, 再, 还, 也, 就, 又, 得, 要, 会, 应该, 需要, 打算, 准备, 想, 来, 正在, 现在, 接着, 继续, 可以, 必须, 决定
`);

/**
 * A clause that opens with one of these is dropped up to its comma if at least four characters
 * follow: "因为上传失败，我需要检查设置" becomes "检查设置".
 */
export const ZH_OPENERS = list(`
  既然, 因为, 由于, 如果, 虽然, 尽管, 为了, 考虑到, 鉴于, 按照, 根据, 除了, 至于, 关于, 不管, 无论, 只要, 一旦, 假如, 要是, 即使, 哪怕, 当, 在
`);

/**
 * Used only for a headline of more than 28 characters. The cut falls before the word, so the
 * connective itself disappears too.
 */
export const ZH_BREAKS = list(`
  然后, 接着, 并且, 而且, 以便, 以及, 或者, 但是, 所以, 因此, 同时, 另外, 此外
`);

/**
 * Maps past forms to base forms. Verbs whose past looks the same, such as "put", map to
 * themselves. Some bases, such as "think" and "leave", aren't in VERBS.
 */
export const IRREGULAR_VERBS: ReadonlyMap<string, string> = new Map([
  ['saw', 'see'],
  ['found', 'find'],
  ['thought', 'think'],
  ['felt', 'feel'],
  ['chose', 'choose'],
  ['made', 'make'],
  ['took', 'take'],
  ['ran', 'run'],
  ['wrote', 'write'],
  ['got', 'get'],
  ['kept', 'keep'],
  ['went', 'go'],
  ['came', 'come'],
  ['told', 'tell'],
  ['gave', 'give'],
  ['left', 'leave'],
  ['sent', 'send'],
  ['built', 'build'],
  ['caught', 'catch'],
  ['began', 'begin'],
  ['spent', 'spend'],
  ['put', 'put'],
  ['set', 'set'],
  ['cut', 'cut'],
  ['read', 'read'],
]);
