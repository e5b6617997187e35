/** Downloads that image views have started. Other code waits for them instead of downloading the picture again. */
const fetches = new Map<string, Promise<void>>();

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
