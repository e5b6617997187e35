type Files = readonly { readonly path: string }[];

/** Empty links, and those that begin with a scheme, "#" or "/". */
const NOT_RELATIVE = /^(?:$|[a-z][a-z\d+.-]*:|[#/])/i;

/**
 * Returns the file to which a link in the skill's file `linkingPath` points. Skills may come from strangers, so a link can only
 * select a file from the list.
 */
export function resolveBundled<File extends Files[number]>(
  link: string,
  linkingPath: string,
  files: readonly File[],
): File | null {
  if (NOT_RELATIVE.test(link)) return null;
  const folders = linkingPath.split('/').slice(0, -1);
  const [path = ''] = link.split(/[#?]/);
  for (const step of path.split('/')) {
    if (step === '..') folders.pop();
    else if (step && step !== '.') folders.push(step);
  }
  return files.find((file) => file.path === folders.join('/')) ?? null;
}

export function decodedLink(link: string): string {
  try {
    return decodeURI(link);
  } catch {
    return link;
  }
}
