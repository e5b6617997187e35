/*
 * Supplies fixed sample cards, each a platform's heading fields with a list of results. The whole
 * set is built anew on each call, and the address of the video clip is the one thing that comes
 * from the caller. The order of the entries matters: the card routes number them by position from
 * 1, so "result" is card 1 and "repository" card 12. An entry added in the middle would shift the
 * ids of all that follow; one added at the end leaves them alone.
 */
import type { Fields } from '../core/http';

/**
 * platformCardId(4) gives ca4d0000-0000-4000-8000-000000000004, which leads to the "place" card.
 * Ids are compared as plain text, so the padding to twelve digits has to stay the same for the
 * lookup to match. Apart from the first group, the shape is that of the chart ids.
 */
export const platformCardId = (number: number) =>
  `ca4d0000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/**
 * Well formed, but far beyond the twelve cards, so the lookup finds nothing and answers 404. That
 * holds as long as there are fewer than 404 cards.
 */
export const MISSING_CARD = platformCardId(404);

/**
 * The two pictures that the cards share. The "pictures" card also names a third address, gone.jpg,
 * which is written out there because no other card uses it.
 */
const PICTURES = {
  coast: 'https://pictures.example.com/coast.jpg',
  garden: 'https://pictures.example.com/garden.jpg',
};
/**
 * Items refer to the pictures by these names, so an address changed above changes in every card
 * that shows it.
 */
const { coast: COAST, garden: GARDEN } = PICTURES;
/**
 * Heading fields that the "gallery" card spreads in before its items. It has no color, unlike most
 * cards here. The "pictures" card repeats the platform but not this object, because its kind is
 * "image" and it has no mono.
 */
const WEB = { kind: 'web', platform: 'Web', platform_id: 'web', mono: 'W' };

/**
 * Every card must have items, so looking up a position that doesn't exist gives undefined instead
 * of failing. The items themselves are unknown, because their fields differ from layout to layout:
 * whoever reads one has to check first that it is a record, as the quote route does.
 */
type Card = Fields & { items: readonly unknown[] };

/**
 * The extra fields are spread last and so replace the defaults. "Sea garden" passes an empty
 * image, which removes the garden picture, and adds a badge, but keeps the rating 4.6 and the
 * reviews. "Old lighthouse" passes nothing and gets every default. Places made here have no url
 * unless one is passed, so code that reads items can't count on it.
 */
const place = (title: string, lat: number, lng: number, fields: Fields = {}) => ({
  title,
  lat,
  lng,
  image: GARDEN,
  rating: '4.6',
  reviews: '1,204 reviews',
  ...fields,
});

/**
 * The extra fields land inside the inner flight object, next to departure and arrival, not on the
 * item itself; a title passed there would not change the title of the card. The times become local
 * ones without an offset: "08:05" gives 2026-09-12T08:05:00. The duration is not worked out from
 * them but passed as text, so both have to be changed together: 08:05 to 09:00 goes with "55 min",
 * and 12:30 to 16:10 with "3 h 40 min". The id also ends the url, so it must differ for each
 * flight.
 */
const flight = (id: string, from: string, to: string, fields: Fields) => ({
  id,
  layout: 'flight',
  title: 'Lisbon – Porto',
  url: `https://flights.example.com/${id}`,
  source: 'flights.example.com',
  flight: {
    departure: { id: 'LIS', city: 'Lisbon', time: `2026-09-12T${from}:00` },
    arrival: { id: 'OPO', city: 'Porto', time: `2026-09-12T${to}:00` },
    ...fields,
  },
});

/** One card for each layout, by the name used in messages. */
export const platformCards = (clip: string): Readonly<Record<string, Card>> => ({
  result: {
    kind: 'web',
    platform: 'Harbour Times',
    platform_id: 'news',
    color: '#0F5C8C',
    mono: 'HT',
    items: [
      {
        url: 'https://times.example.com/harbour',
        title: 'The harbour opens its old lighthouse to visitors',
        snippet: 'From Saturday on, everybody may climb the 112 steps. The keeper shows the lamp at sunset.',
        source: 'Harbour Times',
        image: COAST,
        date: '2026-09-01',
      },
    ],
  },
  gallery: {
    ...WEB,
    items: [
      {
        url: 'https://coast.example.com/paths',
        title: 'Ten paths along the coast',
        image: COAST,
        source: 'coast.example.com',
      },
      {
        url: 'https://walks.example.com/1',
        title: 'Which shoes for wet stones?',
        snippet: 'Soft soles hold best.',
        source: 'walks.example.com',
        stats: '3 days ago',
      },
      {
        url: 'https://garden.example.com',
        title: 'Gardens open this week',
        image: GARDEN,
        source: 'garden.example.com',
      },
      { url: 'https://empty.example.com', title: 'Nothing to see: not shown' },
    ],
  },
  products: {
    kind: 'product',
    platform: 'Boat Shop',
    platform_id: 'boats',
    color: '#B45309',
    items: [
      {
        url: 'https://shop.example.com/1',
        title: 'Rain jacket with hood, light and long',
        image: GARDEN,
        price: '€89',
        old_price: '€120',
        badge: 'Sale',
        rating: '4.8',
        reviews: '312 ratings',
      },
      {
        url: 'https://shop.example.com/2',
        title: 'Rope, 20 m',
        price: '€24',
        snippet: 'Floats, and dries within the hour.',
      },
      { url: 'https://shop.example.com/3', title: 'Lantern', image: COAST, price: '€39' },
    ],
  },
  place: {
    kind: 'place',
    platform: 'Maps',
    platform_id: 'maps',
    color: '#188038',
    items: [
      place('Old lighthouse', 38.7, -9.4),
      place('Sea garden', 38.71, -9.41, { image: '', badge: 'Open now' }),
    ],
  },
  profile: {
    kind: 'video',
    platform: 'Sea Video',
    platform_id: 'seavideo',
    color: '#FFFFFF',
    items: [
      {
        url: 'https://video.example.com/@mira',
        title: 'Mira sails',
        handle: 'mira',
        verified: true,
        result_kind: 'user',
        image: COAST,
        stats: '1.2M followers',
        snippet: 'Around the world in a small boat',
      },
      {
        url: 'https://video.example.com/1',
        title: 'How to tie a knot that holds in the rain',
        image: GARDEN,
        duration: '4:05',
        author: 'Mira sails',
        author_url: 'https://video.example.com/@mira',
        stats: '12000',
        stats_kind: 'views',
      },
      {
        url: 'https://video.example.com/2',
        title: 'Cooking on board',
        image: COAST,
        duration: '12:40',
        stats: '980',
        stats_kind: 'downloads',
      },
    ],
  },
  video: {
    kind: 'video',
    platform: 'Sea Video',
    platform_id: 'seavideo',
    color: '#7C3AED',
    items: [
      {
        url: 'https://video.example.com/3',
        title: 'Waves at the pier',
        image: COAST,
        badge: 'New',
        duration: '0:03',
        media_type: 'video',
        media_url: clip,
        source: 'Sea Video',
      },
    ],
  },
  flight: {
    kind: 'listing',
    platform: 'Flights',
    platform_id: 'flights',
    color: '#1D4ED8',
    items: [
      flight('f1', '08:05', '09:00', { duration: '55 min', price: '€64', stops: 0 }),
      flight('f2', '12:30', '16:10', { duration: '3 h 40 min', price: '€48', stops: 1 }),
    ],
  },
  actions: {
    kind: 'listing',
    platform: 'WhatsApp',
    platform_id: 'whatsapp',
    color: '#25D366',
    items: [
      {
        url: 'https://chat.example.com',
        title: 'Message',
        layout: 'action',
        action: {
          type: 'message',
          message: 'We arrive at nine. Shall I bring bread?',
          native_url: 'whatsapp://send?text=We%20arrive',
        },
      },
      {
        url: 'https://rides.example.com',
        title: 'Ride',
        layout: 'action',
        stats: 'About €12',
        action: { type: 'ride', provider: 'uber', destination: 'Old lighthouse' },
      },
      {
        url: 'https://rides.example.com/2',
        title: 'Ride',
        layout: 'action',
        action: {
          type: 'ride',
          provider: 'didi',
          capability: 'copy_then_open',
          copy_text: 'Old lighthouse',
          destination: 'Old lighthouse',
        },
      },
    ],
  },
  property: {
    kind: 'listing',
    platform: 'Homes',
    platform_id: 'homes',
    color: '#9F1239',
    items: [
      {
        id: 'H-2041',
        url: 'https://homes.example.com/2041',
        title: 'Flat above the harbour, with a view of all boats',
        layout: 'property',
        image: COAST,
        badge: 'New',
        price: '$640,000',
        property: {
          saleable_area: '620',
          gross_area: '780',
          price_per_sqft: '$1,032',
          rooms: '2 rooms',
          floor: '4 of 6',
          direction: 'South',
          building_age: '12',
          district: 'Old town',
          address: 'Harbour Street 4',
          agent_name: 'Cleo Park',
          agent_phone: '+1 415 555 0101',
          vr_url: 'https://homes.example.com/2041/tour',
        },
      },
    ],
  },
  pictures: {
    kind: 'image',
    platform: 'Web',
    platform_id: 'web',
    items: [
      { url: 'https://pictures.example.com/1', title: 'The coast at six', image: COAST },
      { url: 'https://pictures.example.com/2', title: 'A garden in the shade', image: GARDEN },
      {
        url: 'https://pictures.example.com/3',
        title: 'Gone',
        image: 'https://pictures.example.com/gone.jpg',
      },
    ],
  },
  texts: {
    kind: 'web',
    platform: '微博',
    platform_id: 'weibo',
    color: '#E6162D',
    items: [
      { url: 'https://weibo.example.com/1', title: '台风明天登陆', stats: '热980万' },
      {
        id: 'N2xyz',
        url: 'https://weibo.example.com/2',
        title: '港口恢复开放',
        snippet: '今天上午，港口重新开放，渡轮恢复正常。',
        stats: '3.4k likes',
        author: '港口新闻',
      },
    ],
  },
  repository: {
    kind: 'web',
    platform: 'Code',
    platform_id: 'code',
    color: '#24292F',
    items: [
      {
        url: 'https://code.example.com/tides',
        title: 'sea/tides',
        layout: 'repository',
        image: COAST,
        snippet: 'Tide tables from open data',
        stats: '2.1k',
      },
      {
        url: 'https://code.example.com/knots',
        title: 'sea/knots',
        layout: 'repository',
        image: GARDEN,
        snippet: 'Drawings of every knot',
      },
    ],
  },
});
