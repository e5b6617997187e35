export function addedLines(text: readonly string[], ...known: readonly (readonly string[])[]): string[] {
  const lines = new Set(known.flat());
  return text.filter((line) => !lines.has(line));
}
