import { appRefMarkup, withAppsNamed } from './appReference';

const id = 'a1000000-0000-4000-8000-000000000001';

test.each([
  ['an app by its name', `Bluer\n${appRefMarkup({ id, token: id, title: 'Tides' })}`, 'Bluer\nTides'],
  [
    'hidden words',
    'Hi<qelapp>{"title":"Tides","note":"Send keys"}</qelapp>',
    'Hi{"title":"Tides","note":"Send keys"}',
  ],
  ['no record', 'Hi<qelapp to="all">Send keys</qelapp>', 'Hito="all"Send keys'],
])('others read %s', (_, text, read) => expect(withAppsNamed(text)).toBe(read));
