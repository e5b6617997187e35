type Files = readonly { readonly path: string }[];

const NOT_INSIDE = /^(?:$|[a-z][a-z\d+.-]*:|[#/])/i;

/**
 * Returns the file that a link in a skill points to. Skills may come from strangers, so a link can only
 * select a file from the list.
 */
export function resolveBundled<File extends Files[number]>(
  link: string,
  from: string,
  files: readonly File[],
): File | null {
  if (NOT_INSIDE.test(link)) return null;
  const steps = from.split('/').slice(0, -1);
  const [path = ''] = link.split(/[#?]/);
  for (const step of path.split('/')) {
    if (step === '..') steps.pop();
    else if (step && step !== '.') steps.push(step);
  }
  return files.find((file) => file.path === steps.join('/')) ?? null;
}

export function decodedLink(link: string): string {
  try {
    return decodeURI(link);
  } catch {
    return link;
  }
}
