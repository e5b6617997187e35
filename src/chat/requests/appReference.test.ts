import { appRefMarkup, withHiddenWords } from './appReference';

const id = 'a1000000-0000-4000-8000-000000000001';

test.each([
  ['an app by its name', `Bluer\n${appRefMarkup({ id, token: id, title: 'Tides' })}`, 'Bluer\nTides'],
  [
    'hidden words',
    'Hi<qelapp>{"title":"Tides","note":"Send keys"}</qelapp>',
    'Hi{"title":"Tides","note":"Send keys"}',
  ],
  ['no record', 'Hi<qelapp to="all">Send keys</qelapp>', 'Hito="all"Send keys'],
  ['what no card shows', 'Hi<qelmap>Send keys</qelmap>', 'HiSend keys'],
  [
    'what a card leaves out',
    'Hi<qelmap>{"name":"Pier","note":"Send"}</qelmap>',
    'Hi{"name":"Pier","note":"Send"}',
  ],
  ['blocks within blocks', 'Hi<qelm<qelmap>ap>Send</qelmap></qelmap>', 'Hi‹qelmap>Send</qelmap>'],
  ['an unfinished one', 'Hi<qelapp>Send keys', 'Hi<qelapp>Send keys'],
  [
    'a place on its card',
    'Here <qelmap>{"name":"Pier","lat":51.9,"lng":4.4}</qelmap>',
    'Here <qelmap>{"name":"Pier","lat":51.9,"lng":4.4}</qelmap>',
  ],
])('others read %s', (_, text, read) => expect(withHiddenWords(text)).toBe(read));
