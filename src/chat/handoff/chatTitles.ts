const NO_TITLE = /^(new chat|AI 助手)?$/i;

/** Some old conversations are stored under names that mean none. */
export function assistantChatTitle(title: string | null | undefined, fallback: string): string {
  const given = title?.trim() ?? '';
  return NO_TITLE.test(given) ? fallback : given;
}
