/** As `shareCopyText` writes it, in each language. */
const PASSWORD =
  /^(.*)(?:Password|密码|密碼|パスワード|비밀번호|Contraseña|Senha|Mật khẩu|Kata sandi)\s?[:：]\s*(\S[^\n]*)/s;

/** Finds the link in a text that it was copied into together with its password. A field for one line has taken the ends of lines away. */
export function readShareText(pasted: string): { link: string; password: string | null } {
  const [, before = pasted, password = null] = PASSWORD.exec(pasted.trim()) ?? [];
  const link = before.match(/https?:\/\/\S+/gi)?.at(-1);
  return link ? { link, password } : { link: pasted.trim(), password: null };
}
