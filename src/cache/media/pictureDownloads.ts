/** Downloads that image views have started. Other code waits for them instead of downloading the picture again. */
const runningDownloads = new Map<string, Promise<void>>();

export function notePictureDownload(url: string): () => void {
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  runningDownloads.set(url, ended);
  return () => {
    if (runningDownloads.get(url) === ended) runningDownloads.delete(url);
    end();
  };
}

export const pictureDownload = (url: string): Promise<void> | undefined => runningDownloads.get(url);
