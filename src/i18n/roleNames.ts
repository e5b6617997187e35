import { memoizeText } from '@/lib/memoizeText';
import { plainLetters } from './productNames';

/** What those are called who look after accounts, in the languages of the app. */
const WORDS = [
  'support, help center, help centre, helpdesk, customer service, customer care, security, official',
  'assistant, admin, administrator, moderator, billing, system',
  'soporte, centro de ayuda, atención al cliente, seguridad, oficial, asistente, administrador, moderador',
  'suporte, central de ajuda, atendimento, segurança, assistente',
  'dukungan, pusat bantuan, layanan pelanggan, keamanan, resmi, asisten',
  'hỗ trợ, trung tâm trợ giúp, chăm sóc khách hàng, bảo mật, chính thức, trợ lý, quản trị viên',
  // Within longer ones, these are parts of names.
  '官方, 공식',
];

/** Written without gaps: they may stand anywhere. A name of a person may hold shorter ones. */
const PARTS = [
  '客服, 助手, 助理, 系统, 系統, 管理员, 管理員, 安全中心, 账号安全, 账户安全, 帳號安全, 帳戶安全, 帮助中心, 幫助中心, 說明中心',
  'サポート, ヘルプセンター, アシスタント, セキュリティ, 管理者, 公式, 運営',
  '고객센터, 고객지원, 지원팀, 상담원, 보안팀, 보안센터, 도우미, 관리자, 운영자',
];

const listOf = (texts: readonly string[]) => texts.join(', ').split(', ').map(inWords);

/** Also "HelpCenter" and "Supp0rt" are read as words. */
function inWords(text: string): string {
  const parted = text.replace(/(\p{Ll})(\p{Lu})/gu, '$1 $2');
  return plainLetters(parted)
    .replaceAll('0', 'o')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

const [words, parts] = [listOf(WORDS), listOf(PARTS)];
const ALONE = new Set(words.map((one) => one.replaceAll(' ', '')));

/** Whether somebody's name says that they look after accounts, as only people of ours do. */
export const readsLikeRole = memoizeText((name: string): boolean => {
  const written = inWords(name);
  const letters = written.replaceAll(' ', '');
  return (
    ALONE.has(letters) ||
    words.some((one) => ` ${written} `.includes(` ${one} `)) ||
    parts.some((one) => letters.includes(one))
  );
});
