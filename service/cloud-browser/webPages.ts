/*
 * Supplies the web pages that a tab can show, all built in memory without a network. Each known
 * address has a short list of blocks; place stacks them into parts with fixed areas, and webPage
 * adds the title. An address typed by hand first goes through addressOf, whose normalised form is
 * what the table is looked up by. Pages are laid out anew on each call and carry no state, so
 * fields and sliders keep theirs in the tab.
 */
import type { Area } from '../core/geometry';

/**
 * The area counts from the top left corner of the page and doesn't change with scrolling. The kind
 * tells which other fields a part has.
 */
export type PagePart = { readonly area: Area } & (
  | { readonly kind: 'heading' | 'text'; readonly text: string }
  | { readonly kind: 'link' | 'button'; readonly text: string; readonly to: string }
  | { readonly kind: 'field'; readonly name: string; readonly label: string; readonly isSecret: boolean }
  /** Dragged to its end, it opens the next page. */
  | { readonly kind: 'slider'; readonly to: string }
);
export type WebPage = {
  readonly title: string;
  readonly height: number;
  readonly parts: readonly PagePart[];
};

/**
 * The short form in which pages are written. A block has no kind: place tells it by which key is
 * present, so a new sort of block needs a key that no other sort uses.
 */
type Block =
  | { h: string }
  | { p: string }
  | { a: string; to: string }
  | { button: string; to: string }
  | { field: string; label: string; secret?: true }
  | { slider: string };

const HARBOUR = 'https://harbour.example.com';
const LIBRARY = 'https://library.example.com';
/**
 * Makes a page much taller than a window: 60 links of 44 + 16 take 3600, and with heading, text,
 * last link and margins the page is 3896 high. Every seventh berth from the fifth on is free: 5,
 * 12, 19 and so on. The links to single berths have no entry in the table and lead to the page for
 * unknown addresses.
 */
const BERTHS = 60;

/**
 * Keys must be spelled the way URL.href spells them, since the lookup compares whole strings. That
 * is why the two home pages end in a slash: without it, a typed host name would never find them.
 */
const BLOCKS: Readonly<Record<string, readonly Block[]>> = {
  [`${HARBOUR}/`]: [
    { h: 'Harbour office' },
    { p: 'What can we do for you?' },
    { a: 'Berths of the harbour', to: `${HARBOUR}/berths` },
    { a: 'Order a berth', to: `${HARBOUR}/order` },
    { a: 'Sign in', to: `${HARBOUR}/sign-in` },
    { a: 'Are you human?', to: `${HARBOUR}/check` },
    { a: 'The library next door', to: `${LIBRARY}/` },
  ],
  [`${HARBOUR}/berths`]: [
    { h: 'Berths in the harbour' },
    { p: 'Numbers on the quay count from the lighthouse.' },
    ...Array.from({ length: BERTHS }, (_, place) => ({
      a: `Berth ${place + 1}, ${place % 7 === 4 ? 'free until Sunday' : 'taken'}`,
      to: `${HARBOUR}/berths/${place + 1}`,
    })),
    { a: 'Back to the harbour office', to: `${HARBOUR}/` },
  ],
  [`${HARBOUR}/order`]: [
    { h: 'Order a berth' },
    { field: 'boat', label: 'Name of the boat' },
    { field: 'length', label: 'Length in metres' },
    { field: 'note', label: 'Anything else?' },
    { button: 'Order', to: `${HARBOUR}/ordered` },
  ],
  [`${HARBOUR}/ordered`]: [
    { h: 'Thank you' },
    { p: 'Your berth is waiting for you.' },
    { a: 'Back to the harbour office', to: `${HARBOUR}/` },
  ],
  [`${HARBOUR}/sign-in`]: [
    { h: 'Who are you?' },
    { field: 'username', label: 'User name' },
    { field: 'password', label: 'Password', secret: true },
    { button: 'Sign in', to: `${HARBOUR}/` },
  ],
  [`${HARBOUR}/check`]: [
    { h: 'Are you human?' },
    { p: 'Take the boat to the quay on the right.' },
    { slider: `${HARBOUR}/berths` },
  ],
  [`${LIBRARY}/`]: [
    { h: 'Library' },
    { p: 'Two books are waiting for you.' },
    { a: 'Sign in', to: `${LIBRARY}/login` },
    { a: 'Order a card', to: `${LIBRARY}/card` },
    { a: 'The harbour office next door', to: `${HARBOUR}/` },
  ],
  [`${LIBRARY}/login`]: [
    { h: 'Sign in to your library' },
    { field: 'username', label: 'User name' },
    { field: 'password', label: 'Password', secret: true },
    { button: 'Sign in', to: `${LIBRARY}/` },
  ],
  [`${LIBRARY}/code`]: [
    { h: 'We have sent you a code' },
    { field: 'code', label: 'Code' },
    { button: 'Go on', to: `${LIBRARY}/` },
  ],
  [`${LIBRARY}/card`]: [
    { h: 'Your new card' },
    { field: 'name', label: 'Name on the card' },
    { field: 'born', label: 'Date of birth' },
    { field: 'branch', label: 'Branch' },
    { field: 'note', label: 'Remarks' },
    { field: 'reader', label: 'Number of the old card' },
    { field: 'pin', label: 'New PIN', secret: true },
    { button: 'Order card', to: `${LIBRARY}/` },
  ],
};

/** A narrow column in the middle of the page, like most sign-in forms. */
const LEFT = 420;
/**
 * Used for all parts but buttons, which are 240 wide. For a slider it also sets how far the knob
 * can travel.
 */
const WIDTH = 440;

/** Height of a block, and the space below. */
const ROOM = {
  heading: [56, 24],
  text: [36, 20],
  link: [44, 16],
  button: [60, 24],
  field: [60, 52],
} as const;

/**
 * Stacks the blocks from top to bottom, beginning 60 below the top. On a sign-in page the heading
 * takes 60 to 116, the first field starts at 140 + 32 = 172, the second at 284 + 32 = 316 and the
 * button at 428; with 84 for the button and 40 at the end, the page is 552 high.
 */
function place(blocks: readonly Block[]): { parts: PagePart[]; height: number } {
  const parts: PagePart[] = [];
  let y = 60;
  // Hands out the next free strip and moves y past it, so it must be called exactly once per part
  // and in page order.
  const next = (height: number, below: number, width = WIDTH): Area => {
    const area = { x: LEFT, y, width, height };
    y += height + below;
    return area;
  };
  for (const block of blocks) {
    if ('h' in block) parts.push({ kind: 'heading', area: next(...ROOM.heading), text: block.h });
    else if ('p' in block) parts.push({ kind: 'text', area: next(...ROOM.text), text: block.p });
    else if ('a' in block)
      parts.push({ kind: 'link', area: next(...ROOM.link), text: block.a, to: block.to });
    else if ('button' in block)
      parts.push({ kind: 'button', area: next(...ROOM.button, 240), text: block.button, to: block.to });
    else if ('slider' in block) parts.push({ kind: 'slider', area: next(90, 40), to: block.slider });
    else {
      // Room for the label above the field.
      y += 32;
      // The field's name comes from the key that marks the block. Without a secret mark the text
      // is shown as typed.
      const { field: name, label, secret: isSecret = false } = block;
      parts.push({ kind: 'field', area: next(...ROOM.field), name, label, isSecret });
    }
  }
  return { parts, height: y + 40 };
}

/** Turns text typed into the address bar into a URL. */
export function addressOf(typed: string): string {
  const text = typed.trim();
  // Only a scheme followed by two slashes counts as one, so a host with a port, like
  // harbour.example.com:8080, still gets https in front.
  const whole = /^[a-z][a-z\d+.-]*:\/\//i.test(text) ? text : `https://${text}`;
  return URL.canParse(whole)
    ? new URL(whole).href
    : `https://search.example.com/?q=${encodeURIComponent(text)}`;
}

/** An unknown address gives a page that shows the address. */
export function webPage(address: string): WebPage {
  // Asks for own keys only, so that a name every object inherits, such as constructor, isn't taken
  // for a page.
  const known = Object.hasOwn(BLOCKS, address) ? BLOCKS[address] : undefined;
  const blocks = known ?? [
    { h: 'Nothing is here' },
    { p: address },
    { a: 'Back to the harbour office', to: START_PAGE },
  ];
  const [heading] = blocks;
  // The title is the text of the first block if that is a heading, and otherwise the address.
  return { title: heading && 'h' in heading ? heading.h : address, ...place(blocks) };
}

/**
 * Read by webPage above, but only when that function runs, by which time the constant is set. It
 * must stay a key of the table, or new tabs would open on the page for unknown addresses.
 */
export const START_PAGE = `${HARBOUR}/`;
