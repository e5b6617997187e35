/*
 * Checks `answerLink` against a table of page, address and expected answer.
 */
import { answerLink, type LegalPage, type LinkAnswer } from './legalPages';

/**
 * The whole origin has to match, so the table expects a refusal for the same host over `http` and
 * for a longer host that merely begins with this one. Query and fragment don't count, as the
 * `/terms-cn.html?lang=en#top` row shows.
 */
const HOME = 'https://app.example';

test.each<[LegalPage, string, LinkAnswer]>([
  ['terms', 'about:blank', 'open'],
  ['terms', `${HOME}/terms-cn.html?lang=en#top`, 'open'],
  ['terms', `${HOME}/privacy.html`, 'privacy'],
  ['privacy', `${HOME}/terms.html`, 'terms'],
  ['privacy', 'mailto:support@app.example', 'mail'],
  ['status', 'mailto:support@app.example', 'mail'],
  ['status', `${HOME}/web/status?page=2`, 'open'],
  ['status', `${HOME}/web/status/admin`, 'refuse'],
  ['status', `${HOME}/terms.html`, 'refuse'],
  ['terms', `${HOME}/`, 'refuse'],
  ['terms', 'https://app.example.evil.example/terms.html', 'refuse'],
  ['terms', 'http://app.example/terms.html', 'refuse'],
  ['terms', 'intent://scan#Intent;end', 'refuse'],
  ['terms', 'terms.html', 'refuse'],
])('on the %s page, a link to %s: %s', (page, address, answer) => {
  expect(answerLink(address, page, HOME)).toBe(answer);
});
