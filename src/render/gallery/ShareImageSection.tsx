/*
 * Opens the share preview with sample messages: a question with pictures, a long markdown reply
 * and a short line from a named sender. One button passes them once, the other three times over.
 * Both feed the same preview: `shown` holds its messages and `open` its visibility, so closing it
 * leaves the messages in place.
 */
import { useState } from 'react';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { MessageSharePreview } from '@/render/share-image/MessageSharePreview';
import type { ShareImageItem } from '@/render/share-image/shareItems';
import { PillButton } from '@/ui/controls/PillButton';
import { Sample } from '@/ui/gallery/Sample';

const COAST = 'https://pictures.example.com/coast.jpg';
const GARDEN = 'https://pictures.example.com/garden.jpg';
/**
 * The number must be a single digit, as it completes the last group of the id; 10 would make the
 * id one character too long.
 */
const platform = (number: number) =>
  `<qelplatform>{"id":"ca4d0000-0000-4000-8000-00000000000${number}"}</qelplatform>`;

/**
 * Puts many kinds of content into one picture: lists four levels deep, a table with eight columns,
 * a formula, Chinese text and embedded tags. In this template literal, backticks are escaped and
 * the backslashes of formulas doubled; a single one in `\\frac` would turn into a form feed.
 */
const REPLY = `# 海边的两天 · Two days by the sea

The coast between **Porto** and *Aveiro* is best seen on foot.[1] Bring \`2 l\` of water: at noon there is no shade, and the next village is far.

## What to see

1. The old lighthouse, 112 steps
2. The gardens
   - roses in the north
     - white ones
     - red ones
       - rare
   - a pond
3. The market on Saturday

![The coast](${COAST})

| Place | Distance | Opens |
| :-- | --: | :-: |
| Lighthouse | 3.2 km | 9:00 |
| Gardens by the river with a long name | 5 km | 10:30 |
| 老市场 | 0.4 km | Saturday |

| Day | Wind | Water | Air | Rain | Sun | Tide | Moon |
| --- | --- | --- | --- | --- | --- | --- | --- |
| Monday | 12 | 17 | 21 | 0 | 11 h | 06:20 | full |
| Tuesday | 9 | 17 | 23 | 1 | 12 h | 07:05 | – |

### How long it takes

$$
t = \\frac{s}{v} + n \\cdot t_{pause}
$$

With $s \\approx 9$ km and two pauses, that is **three hours**.

> 风大的日子，请走里面的路。
> On windy days take the inner path.

\`\`\`python
def hours(km, pauses):
    return km / 4 + pauses * 0.4
\`\`\`

- [x] Shoes
- [ ] Tickets

${platform(1)}

${platform(2)}

<qelmap>{"q":"Farol","name":"Lighthouse"}</qelmap>

<qelbuild>{"jobId":"1","resourceType":"file","title":"Plan for two days.pdf","version":2}</qelbuild>

<qelbuild>{"jobId":"2","title":"Tide table","url":"https://apps.example.com/tides"}</qelbuild>`;

const messages = (): readonly ShareImageItem[] => [
  {
    text: 'Where should we go for two days? We like to walk, and my mother comes along.',
    mine: true,
    clamp: 6,
    images: [COAST, GARDEN, COAST, GARDEN, COAST].map((one, index) => `${chatImageUrl(one)}&copy=${index}`),
  },
  { text: REPLY, markdown: true },
  { sender: 'Mira', text: 'I can drive.' },
];

export function ShareImageSection() {
  const [open, setOpen] = useState(false);
  // The function itself is passed, so React calls it for the first render only. The preview thus
  // has messages before any button is pressed.
  const [shown, setShown] = useState(messages);
  const close = () => setOpen(false);
  // Returns the press handler for a list. The lists are built on each render, but nothing is
  // stored until a press, which sets the messages and opens the preview together.
  const show = (items: readonly ShareImageItem[]) => () => {
    setShown(items);
    setOpen(true);
  };
  return (
    <Sample title="Share as a picture">
      <PillButton label="A long reply" onPress={show(messages())} />
      <PillButton label="More than fits" onPress={show([...messages(), ...messages(), ...messages()])} />
      <MessageSharePreview
        visible={open}
        messages={shown}
        title="Share image"
        brand="QEL AI"
        linkLabel="Share link"
        onShareLink={close}
        onClose={close}
      />
    </Sample>
  );
}
