/*
 * Draws a mock browser page with an address bar and a clock in UTC. There is no timer: the clock
 * moves on when somebody asks for the picture.
 */
import { asJpeg, words } from './drawDesktop';
import { createLivePicture } from './livePicture';

const SIZE = { width: 1280, height: 800 };
const SECOND = 1000;

/** What the cloud computer's browser shows: an address, and a clock that says whether the picture lives. */
export function createCloudPage(address = 'https://harbour.example.com/berths') {
  const draw = () =>
    asJpeg(
      [
        `<rect width="${SIZE.width}" height="${SIZE.height}" fill="#fff"/>`,
        `<rect width="${SIZE.width}" height="72" fill="#e6e6ea"/>`,
        '<rect x="120" y="14" width="1040" height="44" rx="22" fill="#fff"/>',
        words(148, 44, address, { size: 22 }),
        words(640, 360, 'Berths in the harbour', { size: 48, fill: '#184f95', anchor: 'middle' }),
        words(640, 450, new Date().toISOString().slice(11, 19), { size: 40, anchor: 'middle' }),
      ].join(''),
      SIZE,
    );
  const picture = createLivePicture(draw);
  let drawnAt = 0;
  return {
    size: SIZE,
    picture() {
      const second = Math.floor(Date.now() / SECOND);
      // Reports a change at most once per second, however often the picture is asked for. As
      // drawnAt starts at 0, the first request counts as a change too.
      if (second !== drawnAt) picture.changed();
      drawnAt = second;
      return picture;
    },
  };
}
