import { readsLikeRole } from './roleNames';

test.each([
  ['Account Security', true],
  ['Account Team', true],
  ['安全提醒', true],
  ['HelpCenter 24/7', true],
  ['S u p p о r t', true],
  ['Supp0rt team', true],
  ['Atencion al cliente', true],
  ['Hỗ trợ khách hàng', true],
  ['在线客服', true],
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
  ['Bao Mat', false],
  ['Shakira Official', false],
  ['지원', false],
])('%s reads like somebody who looks after accounts: %p', (name, isAlike) =>
  expect(readsLikeRole(name)).toBe(isAlike),
);
