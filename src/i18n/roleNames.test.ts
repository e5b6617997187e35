/*
 * Checks when a name or user name says that its holder looks after accounts.
 */
import { holdsRole, isRoleAccount, readsLikeRole } from './roleNames';

// The whole name must consist of role words: "Resmi" is listed only together with "akun", and "Bao
// Mat" lacks the accents that its list requires.
test.each([
  ['Account Security', true],
  ['Account Team', true],
  ['安全提醒', true],
  ['HelpCenter 24/7', true],
  ['S u p p о r t', true],
  ['Supp0rt team', true],
  ['Atencion al cliente', true],
  ['Hỗ trợ khách hàng', true],
  ['AI小助手', true],
  ['AI Technical Support', true],
  ['平台客服', true],
  ['サポート', true],
  ['고객 센터', true],
  ['Hồ Trọng', false],
  ['上官方文', false],
  ['공식훈', false],
  ['Maria Centro', false],
  ['Helen Page', false],
  ['Adminah Supportini', false],
  ['Resmi Nair', false],
  ['Resmi', false],
  ['Ai', false],
  ['Bao Mat', false],
  ['Shakira Official', false],
  ['지원', false],
])('%s reads like somebody who looks after accounts: %p', (name, isAlike) =>
  expect(readsLikeRole(name)).toBe(isAlike),
);

// "kefu01" is cut to "kefu0" at the 1, then loses the trailing zero before zeros turn into "o".
// "anna_support" fails as a whole but passes by its second word, and "supporter" matches no role
// word in full.
test.each([
  ['official_support', true, true],
  ['support', true, true],
  ['0fficial.supp0rt24', true, true],
  ['customer_service', true, true],
  ['kefu01', true, true],
  ['24_guanfang', true, true],
  ['anna_support', false, true],
  ['admina_k', false, false],
  ['supporter92', false, false],
])('the user name %s is that of a role: %p, or holds one: %p', (username, isRole, holdsOne) =>
  expect([isRoleAccount(username), holdsRole(username)]).toEqual([isRole, holdsOne]),
);
