/** Pictures that views are fetching: a copy of those is made of what the view has got, not fetched as well. */
const fetches = new Map<string, Promise<void>>();

/** Gives the function that ends it, however it went. */
export function noteViewFetch(url: string): () => void {
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  fetches.set(url, ended);
  return () => {
    if (fetches.get(url) === ended) fetches.delete(url);
    end();
  };
}

export const viewFetch = (url: string): Promise<void> | undefined => fetches.get(url);
