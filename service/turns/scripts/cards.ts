/*
 * Plays replies that carry cards. Most scripts write a sentence and then a block that `block`
 * builds from a tag name and data; the calculator passes its card as the result of a step instead.
 * Where a card stands for something stored, the script looks it up or stores it first.
 */
import { randomUUID } from 'node:crypto';
import { appAddress } from '../../apps/records';
import { APP_WITH_ICON } from '../../apps/state';
import { MISSING_CARD, platformCardId, platformCards } from '../../cards/platformCards';
import { HOUR, serverTime } from '../../core/time';
import { block, type Script } from './scene';

export const cards: Script = async ({ say }) => {
  // Only the names are used here; the card's content is found through its id.
  const names = Object.keys(platformCards(''));
  for (const [index, name] of names.entries()) {
    await say(`Here I found something under **${name}**:\n\n`);
    // Ids count from 1 while `index` counts from 0, so the first name gets `platformCardId(1)`.
    // The order of the keys therefore has to match the numbering.
    await say(`${block('qelplatform', { id: platformCardId(index + 1) })}\n\n`);
  }
  await say(`One more has vanished meanwhile.\n\n${block('qelplatform', { id: MISSING_CARD })}`);
};

export const app: Script = async ({ say, service }) => {
  await say('This small app shows when the water comes back.\n\n');
  const tides = service.state.apps.apps.find(({ id }) => id === APP_WITH_ICON);
  // If the app isn't in the state, the reply ends after its first sentence.
  if (!tides) return;
  const { id, token, title } = tides;
  await say(block('qelapp', { id, token, url: appAddress(service, tides), title }));
};

export const skill: Script = async ({ say }) => {
  await say('I can learn to write down meetings.\n\n');
  const description = 'Turns a recording into notes with tasks and owners';
  const offered = { id: 's-minutes', name: 'Meeting notes', description };
  await say(block('qelskill', { ...offered, stars: 1840, files: 8, added: false }));
};

export const calendar: Script = async ({ say, turn, service }) => {
  // Computed once for both the stored event and the card, so the two agree: from 26 to 28 hours
  // from now, two hours long.
  const times = { startAt: serverTime(Date.now() + 26 * HOUR), endAt: serverTime(Date.now() + 28 * HOUR) };
  const event = { id: randomUUID(), title: 'Dinner at the harbour' };
  // Stored before the text says so, under the conversation's owner.
  service.state.today.events.push({ ...event, ...times, accountId: turn.conversation.ownerId });
  await say('The dinner stands in your calendar now.\n\n');
  const place = { location: 'Harbour Street 4', calendar_color: '#2E7D32' };
  // The card names its times `start_at` and `end_at`, the stored event `startAt` and `endAt`.
  // Place and colour are only on the card.
  await say(
    block('qelcalendar', { event: { ...event, ...place, start_at: times.startAt, end_at: times.endAt } }),
  );
};

/** A retired assistant whose chat is left, and one that is gone. */
export const bot: Script = async ({ say }) => {
  await say('Scout has retired, but its chat is still here.\n\n');
  await say('<qelbot id="scout"></qelbot>\n<qelbotgroup id="house-hunt"></qelbotgroup>');
};

export const calculator: Script = async ({ say, step }) => {
  await say('Here you can try what the loan would cost.\n\n');
  // The formulas refer to inputs and rows by `id`, so renaming one breaks the rows that use it.
  // With the values given, the loan is 420,000 × 0.8 = 336,000, `m` is 3.5 / 1200 ≈ 0.00292, and
  // 300 payments come to about 1,682 a month, or 1,722 with the 40 for insurance. The lowest rate
  // of 0.5 keeps `m` above 0, where the division would fail.
  const card = {
    title: 'Home loan',
    badge: 'Estimate',
    currency: 'USD',
    inputs: [
      { id: 'price', type: 'number', label: 'Price', value: 420_000, min: 0, prefix: '$' },
      { id: 'years', type: 'stepper', label: 'Years', value: 25, min: 5, max: 40, step: 5 },
      { id: 'rate', type: 'slider', label: 'Interest', value: 3.5, min: 0.5, max: 9, step: 0.1, suffix: '%' },
      {
        id: 'deposit',
        type: 'choice',
        label: 'Deposit',
        value: 0.2,
        options: [0.1, 0.2, 0.3].map((value) => ({ value, label: `${value * 100}%` })),
      },
      { id: 'insured', type: 'toggle', label: 'With insurance', value: true },
    ],
    rows: [
      { id: 'loan', label: 'Loan', value: '=price * (1 - deposit)', format: 'currency', decimals: 0 },
      { id: 'm', label: 'Rate per month', value: '=rate / 1200', decimals: 5, emphasis: 'muted' },
      {
        id: 'monthly',
        label: 'Every month',
        value: '=loan * m / (1 - (1 + m) ^ (-12 * years)) + if(insured, 40, 0)',
        format: 'currency',
        emphasis: 'hero',
      },
      { label: 'In all', value: '=monthly * 12 * years', format: 'currency', emphasis: 'strong' },
    ],
  };
  step('show_card', { title: card.title }).end({ status: 'shown', card });
  await say('Longer loans cost less every month, but more in all.');
};
