/** The password line that `shareCopyText` writes, in each language. */
const PASSWORD =
  /^(.*)(?:Password|密码|密碼|パスワード|비밀번호|Contraseña|Senha|Mật khẩu|Kata sandi)\s?[:：]\s*(\S[^\n]*)/s;

/**
 * Finds link and password in a pasted text. The line breaks may be missing, because single-line fields remove
 * them.
 */
export function readShareText(pasted: string): { link: string; password: string | null } {
  const [, before = pasted, password = null] = PASSWORD.exec(pasted.trim()) ?? [];
  const link = before.match(/https?:\/\/\S+/gi)?.at(-1);
  return link ? { link, password } : { link: pasted.trim(), password: null };
}
