/**
 * Pictures that image views are downloading at the moment. Others wait for that download instead of starting
 * a second one.
 */
const fetches = new Map<string, Promise<void>>();

/** Call the returned function when the download has ended or failed. */
export function notePictureDownload(url: string): () => void {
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

export const pictureDownload = (url: string): Promise<void> | undefined => fetches.get(url);
