import sharp from 'sharp';
import type { Fields } from '../../core/http';
import type { Script } from './scene';

const SIZE = { width: 1280, height: 800 };
const MACBOOK = { device_id: 'device-mac', computer: 'MacBook' };

/** A screen with a form of which so many lines are filled in. */
async function screen(filled: number): Promise<string> {
  const lines = [0, 1, 2].map((line) => {
    const y = 250 + line * 110;
    const text = line < filled ? `<rect x="420" y="${y + 24}" width="260" height="16" fill="#33475b"/>` : '';
    return `<rect x="390" y="${y}" width="500" height="64" rx="8" fill="#fff" stroke="#9fb3c8" stroke-width="2"/>${text}`;
  });
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE.width}" height="${SIZE.height}">
<rect width="1280" height="800" fill="#2f6db5"/><rect x="240" y="90" width="800" height="640" rx="14" fill="#eef3f8"/>
<rect x="240" y="90" width="800" height="56" rx="14" fill="#d3dde8"/><circle cx="274" cy="118" r="9" fill="#e5695e"/>
<circle cx="302" cy="118" r="9" fill="#f0b94b"/><circle cx="330" cy="118" r="9" fill="#62b957"/>
${lines.join('')}<rect x="390" y="620" width="180" height="60" rx="30" fill="#184f95"/></svg>`;
  const jpeg = await sharp(Buffer.from(drawing)).jpeg({ quality: 70 }).toBuffer();
  return `data:image/jpeg;base64,${jpeg.toString('base64')}`;
}

/** What the assistant does on the computer, and what it sees there. */
const STEPS: readonly Fields[] = [
  { action: 'click', x: 640, y: 282 },
  { action: 'type' },
  { action: 'drag', x: 420, y: 392, x2: 760, y2: 392 },
  { action: 'click', x: 480, y: 650 },
];

export const computer: Script = async ({ say, step, pause, turn }) => {
  await say('I fill in the form of the harbour office on your computer.\n\n');
  const work = step('computer_use', { task: 'Fill in the form' });
  const show = (frame: Fields) =>
    turn.emit({
      type: 'computer_frame',
      tool: 'computer_use',
      call_id: work.id,
      source: 'screen',
      ...MACBOOK,
      ...SIZE,
      ...frame,
    });
  for (const [index, action] of STEPS.entries()) {
    show({ ...action, image: await screen(index) });
    await pause(1500);
  }
  const reason = 'Please enter the code that the harbour office has sent to your phone.';
  show({ action: 'handoff', status: 'waiting_user', reason });
  work.end({ local: true, status: 'waiting_user', ...MACBOOK, reason });
  await say('The office asks for a code that only you have.');
};

export const computerGoesOn: Script = async ({ say, step, pause }) => {
  const work = step('computer_use', { task: 'Send the form' });
  await pause(1200);
  work.end({ local: true, status: 'completed', ...MACBOOK });
  await say('Thank you. The form has been sent.');
};

export const cloudComputer: Script = async ({ say, step, pause }) => {
  await say('I look for a berth on the pages of the harbour.\n\n');
  const url = 'https://harbour.example.com/berths';
  const search = step('browser', { action: 'open', url });
  await pause(1000);
  search.end({ status: 'ready', url });
  await pause(2500);
  const handoff = step('browser', { action: 'handoff', url });
  await pause(1500);
  handoff.end({ status: 'waiting_user', url });
  await say('The page wants to know that you are human. Please take over for a moment.');
};

export const cloudGoesOn: Script = async ({ say, step, pause }) => {
  const browser = step('browser', { action: 'open', url: 'https://harbour.example.com/berths' });
  await pause(1000);
  browser.end({ status: 'ready' });
  await say('Thank you. Berth 12 is free until Sunday.');
};
