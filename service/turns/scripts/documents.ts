/*
 * These scripts imitate replies that carry charts, slides and places on a map. Each one says a
 * sentence first and then sends its blocks as one string, so blocks of the same reply arrive
 * together.
 */
import { CHART_COUNT, chartId } from '../../cards/charts';
import { makeDeck } from '../../decks/decks';
import { block, type Script } from './scene';

/** Two charts in the text and one without a place: replies have at most three. */
export const charts: Script = async ({ say }) => {
  await say('More boats come every month[图表 1]. At the weekend, they are twice as many[图表 2].\n\n');
  // The text carries markers for refs 1 and 2 only, so the block with ref 3 matches no marker.
  const marks = [
    { v: 1, id: chartId(1), ref: 1 },
    { v: 2, id: chartId(2), ref: 2 },
    { v: 1, id: chartId(5), ref: 3 },
  ];
  await say(marks.map((mark) => block('qelviz', mark)).join(''), 1000);
};

/** Three charts from the given number on; the last type can't be drawn. */
export const moreCharts: Script = async ({ say, prompt }) => {
  // One digit is read: "more charts 4" starts at 4, "more charts 12" at 1, and no digit at 2.
  const first = Number(/more charts (\d)/.exec(prompt)?.[1] ?? 2);
  // Starting at 4 asks for 4, 5 and 6; numbers above CHART_COUNT drop out. The ref counts places
  // in this reply, so chart 4 then gets ref 1.
  const numbers = [first, first + 1, first + 2].filter((number) => number <= CHART_COUNT);
  await say('Here are other ways to see it.\n\n');
  await say(
    numbers.map((number, place) => block('qelviz', { v: 1, id: chartId(number), ref: place + 1 })).join(''),
  );
};

export const deck: Script = async ({ say, turn, service }) => {
  await say('The slides for tomorrow are ready.\n\n');
  await say(block('qeldeck', makeDeck(service, turn.conversation.id)), 1000);
};

export const map: Script = async ({ say }) => {
  await say('The harbour office is near the old lighthouse, ten minutes on foot from the station.\n\n');
  const office = { q: 'Harbour office, Lisbon', name: 'Harbour office', lat: 38.7066, lng: -9.1441 };
  const way = { from: 'Cais do Sodré', to: 'Harbour office, Lisbon', mode: 'walking' };
  await say(`${block('qelmap', office)}${block('qelmap', way)}`, 1000);
};
