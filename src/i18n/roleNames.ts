import { asItLooks, plainLetters } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';

/**
 * What those are called who look after accounts, in the languages of the app. Words that are also names stand only with
 * others: "Tim", "Resmi", "지원".
 */
const WORDS = [
  'support, help, center, centre, desk, customer, client, service, care, security, safety, official, account, team, alert',
  'assistant, admin, administrator, moderator, system, technical, tech, fraud',
  'soporte, centro de ayuda, atención al cliente, seguridad, oficial, asistente, administrador, moderador, equipo de',
  'suporte, central de ajuda, atendimento, segurança, assistente, equipe de, agente de, departamento de',
  'dukungan, pusat bantuan, layanan pelanggan, keamanan, akun resmi, asisten, tim dukungan, tim keamanan',
  '客服, 小助手, 助手, 助理, 系统, 系統, 管理员, 管理員, 官方, 安全, 中心, 帮助, 幫助, 說明, 支持, 支援, 服务, 服務, 团队, 團隊',
  '账号, 账户, 帐号, 帐户, 帳號, 帳戶, 在线, 線上, 人工, 提醒, 通知, 消息, 智能, 平台, 技术, 技術, 售后, 售後',
  'サポート, ヘルプ, センター, チーム, アカウント, アシスタント, セキュリティ, 管理者, 公式, 運営',
  '고객, 센터, 지원팀, 고객지원, 상담원, 보안팀, 계정, 도우미, 관리자, 운영자, 공식',
];

/** These say so only beside others: "agent007" is a user name like any, and "Billing" a surname. */
const BESIDE = 'agent, billing, department, 专员, 專員, 认证, 認證';

/** Without accents, some of these are names: "Bao Mat". */
const ACCENTED = [
  'hỗ trợ, trung tâm hỗ trợ, trung tâm trợ giúp, chăm sóc, khách hàng, bảo mật, chính thức, trợ lý, quản trị viên, tài khoản',
];

/** User names have only these letters. Beside a name, some of these are names, too. */
const SPELT = 'billing, kefu, guanfang, guanliyuan, zhushou, xiaozhushou';

/** "24/7" may follow. A zero passes for an "o". */
const lettersOf = (text: string) =>
  text
    .replace(/(?<!\P{L})\P{L}+$/u, '')
    .replaceAll('0', 'o')
    .replace(/[^\p{L}\p{M}\p{N}]/gu, '');

const withAccents = (name: string) => lettersOf(asItLooks(name));
const withoutAccents = (name: string) => lettersOf(plainLetters(name));

/** Each only once: a row of words that can be read in two ways each would take forever. */
const anyOf = (lists: readonly string[], read: (word: string) => string) =>
  [...new Set(lists.join(', ').split(', ').map(read))].join('|');

/** "AI" alone may be the name of a person. */
function nothingBut(lists: readonly string[], read: (word: string) => string): RegExp {
  const word = anyOf(lists, read);
  const any = anyOf([...lists, BESIDE], read);
  return new RegExp(`^(?:${word}|(?:${read('AI')}|${any})(?:${any})+)$`, 'u');
}
const ROLE = nothingBut(WORDS, withoutAccents);
const SPELT_ROLE = nothingBut([...WORDS, SPELT], withoutAccents);
const ACCENTED_ROLE = nothingBut(ACCENTED, withAccents);

/** Whether somebody's name says nothing but that they look after accounts, as only people of ours do. */
export const readsLikeRole = memoizeText(
  (name: string): boolean => ROLE.test(withoutAccents(name)) || ACCENTED_ROLE.test(withAccents(name)),
);

/** Numbers part words, but a zero passes for an "o". */
const wordsOf = (username: string) => username.match(/(?<!0)0*\p{L}[\p{L}0]*/gu) ?? [];

/** Whether a user name says nothing else, as "official_support2". */
export const isRoleAccount = memoizeText(
  (username: string): boolean =>
    readsLikeRole(username) || SPELT_ROLE.test(withoutAccents(wordsOf(username).join(''))),
);

/** Whether one of its words does, as in "anna_support", but not in "supporter92". */
export const holdsRole = (username: string): boolean =>
  wordsOf(username).some((word) => SPELT_ROLE.test(withoutAccents(word)));
