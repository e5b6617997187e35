import { onPhone } from './onPhone';

const on = onPhone();

/** Each kind of card and step, with a text that it shows. */
test.each<[string, RegExp]>([
  ['hello from a phone', /You wrote/],
  ['demo cards', /^sea\/knots$/],
  ['demo charts', /^Where they moor$/],
  ['demo more charts 8', /other ways to see it/],
  ['demo deck', /^Keynote$/],
  ['demo map', /^Harbour office, Lisbon$/],
  ['demo media', /^Generating image$/],
  ['demo calculator', /^\$1,722.10$/],
  ['demo ask', /^By train$/],
  ['demo app', /when the water comes back/],
  ['demo skill', /write down meetings/],
  ['demo calendar', /in your calendar/],
  ['demo bot', /^Scout$/],
  ['demo routine', /Demo routine$/],
  ['demo confirm', /^Allow for this chat$/],
  ['demo sources', /Harbourtimes/],
  ['demo sign-in', /^Sign in on the page$/],
  ['demo form', /^Order card$/],
  ['demo tools', /Find harbour statistics$/],
  ['demo steps', /2024.csv$/],
  ['demo agents', /Find harbour statistics$/],
  ['demo plan', /^Compare with last year$/],
  ['demo image', /^Generating image$/],
  ['demo build file', /^Harbour report$/],
  ['demo build app', /^Tides today$/],
  ['demo cloud computer', /^Browsing the web$/],
  ['demo error 500', /^The reply broke off/],
])('%s', async (words, seen) => {
  const { phone } = on;
  await phone.startChat();
  await phone.say(words);
  await phone.sees(seen);
  await phone.settled();
});
