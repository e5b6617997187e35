/** The lines that none of the other versions of the text has. */
export function addedLines(
  lines: readonly string[],
  ...otherVersions: readonly (readonly string[])[]
): string[] {
  const knownLines = new Set(otherVersions.flat());
  return lines.filter((line) => !knownLines.has(line));
}
