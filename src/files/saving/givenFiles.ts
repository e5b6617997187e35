import { extOfMime } from '../mimeTypes';

/** In letters. A page that says much more in a second has to go. */
const PART = 900_000;
/** In bytes. */
const LARGEST = 30_000_000;
const LONGEST_NAME = 1000;

/** With all that stands around a part. */
export const LONGEST_FILE_MESSAGE = 1_000_000;

/**
 * Pages put nothing on the device. What a link of theirs would download is given to the app, in parts. Most of these links
 * stand nowhere in the page, and lose their address right after the click.
 */
export const GIVE_FILES = `(() => {
  const isFile = (link) =>
    link instanceof HTMLAnchorElement && link.hasAttribute('download') && /^(blob|data):/.test(link.href);
  const read = (blob) => new Promise((resolve) => {
    const reader = new FileReader();
    reader.onloadend = () => resolve(reader.result || '');
    reader.readAsDataURL(blob);
  });
  let last = Promise.resolve();
  const give = ({ download: name, href }) => {
    const reading = fetch(href)
      .then((answer) => answer.blob())
      .then((blob) => (blob.size > ${LARGEST} ? '' : read(blob)))
      .catch(() => '');
    last = last.then(async () => {
      let at = 0;
      const post = (part, isLast) => {
        ReactNativeWebView.postMessage(JSON.stringify({ type: 'duriv:file', name, at, part, isLast }));
        at += part.length;
      };
      // It begins at once: later nobody knows that somebody has just touched the page for it.
      post('data:', false);
      const text = await reading;
      do {
        const part = text.slice(at, at + ${PART});
        post(part, at + part.length >= text.length);
        await new Promise((resolve) => setTimeout(resolve, part.length / ${PART / 1000}));
      } while (at < text.length);
    });
  };
  const { click } = HTMLElement.prototype;
  HTMLElement.prototype.click = function () {
    if (this.isConnected || !isFile(this)) click.call(this);
    else give(this);
  };
  const { dispatchEvent } = EventTarget.prototype;
  EventTarget.prototype.dispatchEvent = function (event) {
    const isClick = event && event.type === 'click';
    if (!isClick || this.isConnected || !isFile(this)) return dispatchEvent.call(this, event);
    give(this);
    return true;
  };
  addEventListener('click', (event) => {
    const link = event.composedPath().find(isFile);
    if (!link || event.defaultPrevented) return;
    event.preventDefault();
    give(link);
  });
})();`;

export type FilePart = {
  readonly name: string;
  readonly at: number;
  readonly part: string;
  readonly isLast: boolean;
};

/** From the fields of a message, when it is of that type. */
export function readFilePart({
  type,
  name,
  at,
  part,
  isLast,
}: Readonly<Record<string, unknown>>): FilePart | null {
  const isNamed = type === 'duriv:file' && typeof name === 'string' && name.length <= LONGEST_NAME;
  if (!isNamed || typeof at !== 'number' || typeof part !== 'string') return null;
  return { name, at, part, isLast: isLast === true };
}

export type GivenFile = {
  readonly name: string;
  /** Null when the page could not read it, or it is too large. */
  readonly base64: string | null;
  /** The user had just touched the page. */
  readonly isTouched: boolean;
};

/** Gives each file when all of it is there. */
export function createFileIntake() {
  let text = '';
  let wasTouched = false;
  return ({ name, at, part, isLast }: FilePart, isTouched: boolean): GivenFile | null => {
    if (at === 0) {
      text = '';
      wasTouched = isTouched;
    }
    // Else it is the rest of one from before the page began anew.
    if (at !== text.length || at > LARGEST * 2) return null;
    text += part;
    if (!isLast) return null;
    const [start, mime = ''] = /^data:([^;,]{0,100})[^,]{0,100};base64,/.exec(text) ?? [];
    const base64 = start ? text.slice(start.length) : null;
    text = '';
    const ending = /\.\w+$/.test(name) ? null : extOfMime(mime);
    return { name: ending ? `${name || 'file'}.${ending}` : name, base64, isTouched: wasTouched };
  };
}
