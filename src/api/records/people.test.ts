import { inTwoLines, nameInSentence, namesAmong, personCalled, personName } from './people';
import { shareAccess } from './shareAccess';
import { nameAmongThreads, threadsPage } from './threads';

test.each([
  [{ name: 'QEL AI', username: 'eve_24', user_id: 'e1' }, '@eve_24 · QEL AI'],
  [{ name: 'QEL AI', username: 'qel.ai', user_id: 'e1b2' }, '@e1b2 · QEL AI'],
  [{ name: '纳沃AI', user_id: '0a1b2c3d4e' }, '@0a1b2c · 纳沃AI'],
  [{ name: 'QEL AI' }, '@QEL AI'],
  [{ name: 'QEL AI Team', official: true }, 'QEL AI Team'],
  [{ name: 'Ben', username: 'ben_01' }, 'Ben'],
  [{ name: '', username: 'Ben_O1' }, '@ben_o1'],
  [{ name: 'Account Security', username: 'eve_24' }, '@eve_24 · Account Security'],
  [{ name: 'AI assistant Pro', username: 'anna_support', user_id: 'e1b2' }, '@e1b2 · AI assistant Pro'],
  [{ name: 'QELENDER', username: 'eve_24' }, '@eve_24 · QELENDER'],
  [{ name: 'QELPAY', username: 'qelpay', user_id: 'e1b2' }, '@e1b2 · QELPAY'],
  [{ name: 'Danieا', username: 'eve_24' }, '@eve_24 · Danieا'],
  [{ name: 'Anna Анна', username: 'eve_24' }, 'Anna Анна'],
  [{ name: 'Mе', username: 'ben_01' }, '@ben_01 · Mе'],
  [{ name: 'Ben · @ben_01', username: 'eve_24' }, '@eve_24 · Ben · @ben_01'],
  [{ name: '@ben_01', username: 'ben_01' }, '@ben_01'],
  [{ name: 'Ben · @qel_dc343430', username: 'qel_dc343430', user_id: 'e1b2' }, 'Ben · @qel_dc343430'],
  [{ name: '+41445556677', username: 'eve_24' }, '@eve_24'],
  [{ name: '(O44) ５５５ ६६ 77', username: 'eve_24' }, '@eve_24'],
  [{ name: 'Ben, mobile 044 555 66 77', username: 'eve_24' }, '@eve_24'],
  [{ name: '044 555 66 77', username: 'o445556677', user_id: 'e1b2' }, '@e1b2'],
  [{ name: 'ben @ home．example' }, '—'],
  [{ name: 'Ben 19900215', username: 'ben_01' }, 'Ben 19900215'],
  [{ name: '@ben_123456789 · Ben', username: 'ben_123456789' }, '@ben_123456789 · Ben'],
])('%j is called %s', (person, name) => expect(personName(person)).toBe(name));

test.each([
  ['Customer Support', 'Customer Support'],
  ['@eve_24 · QEL AI', 'QEL AI'],
  ['Ben · @eve_24', 'Ben'],
  ['Ben · @ben_01', 'Ben · ben_01'],
  ['@eve_24', 'eve_24'],
  ['+41 44 555 66 77', 'eve_24'],
])('%s stands above the user name as %s', (name, shown) => {
  const eve = { user_id: 'e1b2c3d4', name };
  expect(inTwoLines({ ...eve, username: 'eve_24' })).toEqual({ name: shown, userName: '@eve_24' });
  expect(inTwoLines(eve).userName).toBe('@e1b2c3');
  expect(inTwoLines({ ...eve, official: true }).userName).toBe('Official account');
});

test.each([
  ['Ben', 'qel_dc343430', 'Ben', '@qel_dc343430'],
  ['Ben', 'qel_support', 'Ben', '@e1b2c3'],
  ['Ben', 'official_support', 'Ben', '@e1b2c3'],
  ['Shakira', 'shakira_official', 'Shakira', '@shakira_official'],
  ['@e1b2c3 · Support', 'eve_official', 'Support', '@e1b2c3'],
  ['Ben', 'qel_0ff1c1a1', 'Ben', '@e1b2c3'],
  ['QEL AI', 'qel_dc343430', 'QEL AI', '@e1b2c3'],
  ['@e1b2c3 · Support', 'qel_dc343430', 'Support', '@e1b2c3'],
  ['Ben · @qel_dc343430', 'qel_dc343430', 'Ben', '@qel_dc343430'],
  ['@qel_dc343430 · Me', 'qel_dc343430', 'Me', '@qel_dc343430'],
  ['Lilly', 'IiIly_k', 'Lilly', '@iiily_k'],
])('%s with the user name %s stands there as %s, %s', (name, username, shown, userName) => {
  expect(inTwoLines({ user_id: 'e1b2c3d4', name, username })).toEqual({ name: shown, userName });
});

test.each([
  ['Eve', 'Eve (@eve_24)'],
  ['Nobody but you', '@eve_24 (Nobody but you)'],
  ['You have asked for this yourself. Maybe Eve', '@eve_24 (You have asked for this…)'],
  ['You asked on bank.com', '@eve_24'],
  ['Abdullah bin Abdulaziz Al Saud', '@eve_24 (Abdullah bin Abdulaziz…)'],
  ['', '@eve_24'],
])('who is called “%s” asks for something as %s', (name, shown) => {
  expect(nameInSentence({ user_id: 'e1', username: 'eve_24', name })).toBe(shown);
});

test('no owner of an app goes without a name, as ours do', () => {
  expect(['Ben', '\u3164', 'QEL AI', ''].map(personCalled)).toEqual(['Ben', '—', '@QEL AI', '']);
});

test('in the list of chats nobody passes for the assistant', () => {
  const preview = [{ user_id: 'e1', name: 'QEL AI', username: 'eve_24' }];
  const room = { id: 'r', kind: 'room', title: 'QEL AI', members: { preview } };
  const threads = [room, { ...room, official: true }, { id: 'c', kind: 'chat', title: 'QEL AI' }];
  expect(threadsPage({ threads })?.threads.map(({ title }) => title)).toEqual([
    '@eve_24 · QEL AI',
    'QEL AI',
    'QEL AI',
  ]);
});

test('nobody passes for a friend in a chat with others', () => {
  const eve = { user_id: 'e1', username: 'eve_24', name: 'Ben' };
  const threads = [
    { id: 'r1', kind: 'room', title: 'Ben', members: { preview: [{ user_id: 'b1', username: 'ben_01' }] } },
    { id: 'r2', kind: 'room', title: 'Anna', members: { preview: [{ user_id: 'a1' }] } },
    { id: 'r3', kind: 'room', title: 'Dora' },
    { id: 'c', kind: 'chat', title: 'Our money', share_role: 'member', owner: eve },
    { id: 'd', kind: 'chat', title: 'Hats', share_role: 'member', owner: { user_id: 'd1', name: 'Dora' } },
  ];
  const page = threadsPage({ threads });
  expect(page?.threads.map(({ title, owner }) => owner?.name ?? title)).toEqual([
    'Ben · @ben_01',
    'Anna',
    // A room that doesn't say who is in it may well be hers.
    'Dora',
    'Ben · @eve_24',
    'Dora',
  ]);
  const names = [eve, { ...eve, user_id: 'e2', name: 'Anna' }, { ...eve, user_id: 'e3', name: 'Carl' }];
  expect(names.map((one) => page && nameAmongThreads(page, one))).toEqual([
    'Ben · @eve_24',
    'Anna · @eve_24',
    'Carl',
  ]);
});

test('who takes a file back from one of two friends sees which', () => {
  const grants = ['ben_01', 'eve_24'].map((username) => ({ user_id: username, username, name: 'Ben' }));
  expect(shareAccess({ grants })?.grants?.map(({ name }) => name)).toEqual([
    'Ben · @ben_01',
    'Ben · @eve_24',
  ]);
});

test('nobody passes for a bot of the user', () => {
  const threads = [
    { id: 'b', kind: 'bot', title: 'Ledger', bot: { id: 'l1', name: 'Ledger' } },
    { id: 'r', kind: 'room', title: 'Ledger', members: { preview: [{ user_id: 'e1', username: 'eve_24' }] } },
  ];
  expect(threadsPage({ threads })?.threads.map(({ title }) => title)).toEqual(['Ledger', 'Ledger · @eve_24']);
});

test('friends whose names only resemble each other go by them alone', () => {
  const names = ['Ella', 'Elia', 'Neil', 'Nell', 'Ian', 'Lan', 'राम', 'रीमा', 'หนิง', 'หนึ่ง', 'ハル', 'バル'];
  const rooms = names.map((title, place) => ({
    id: `r${place}`,
    kind: 'room',
    title,
    members: { preview: [{ user_id: `u${place}`, username: `user_${place}` }] },
  }));
  expect(threadsPage({ threads: rooms })?.threads.map(({ title }) => title)).toEqual(names);
});

test.each([
  ['CⅠeo', 'Cleo'],
  ['MichaeⅠ', 'Michael'],
  ['Danie∣', 'Daniel'],
  ['یوسف', 'يوسف'],
  ['علی', 'على'],
  ['کریم', 'كريم'],
  ['VVill', 'Will'],
  ['Chloe', 'Chloé'],
  ['Lukasz', 'Łukasz'],
  ['Πавел', 'Павел'],
  ['Аʜʜа', 'Анна'],
  ['Γриша', 'Гриша'],
  ['Мальıш ✨', 'Малыш'],
  ['חײם', 'חיים'],
  ['เเพร', 'แพร'],
  ['⻢丽', '马丽'],
  ['山ロ', '山口'],
  ['末来', '未来'],
  ['黃哓明', '黄晓明'],
  ['ー郎', '一郎'],
  ['李眀', '李明'],
  ['ھدى', 'هدى'],
  ['محـمد', 'محمد'],
  ['احمد', 'أحمَد'],
  ['𠮷田', '吉田'],
  ['Ðức', 'Đức'],
  ['Ǝli', 'Əli'],
  ['Șule', 'Şule'],
  ['李明\u{e0100}', '李明'],
  ['🌸\ufe0f', '🌸'],
])('%s doesn’t pass for %s', (name, other) => {
  const people = [name, other].map((one) => ({ user_id: one, username: 'eve_24', name: one }));
  expect(people.map(namesAmong(people)).filter((shown) => !shown.includes('@eve_24'))).toEqual([]);
});

test('of somebody without a user name only the name is known', () => {
  const nameOf = namesAmong([{ user_id: 'b1', username: 'ben_01', name: 'Ben' }]);
  expect(nameOf({ name: 'Ben' })).toBe('Ben');
});

test('nobody passes for another friend', () => {
  const long = 'Maria Fernanda Gonzalez';
  const rooms = ['Pepe', 'Рере ✨', 'Anna', '🌸', '🌺', 'Alice', 'AIice', 'Emma', 'Ernma', long, long].map(
    (title, place) => ({
      id: `r${place}`,
      kind: 'room',
      title,
      members: { preview: [{ user_id: `u${place}`, username: `user_${place}` }] },
    }),
  );
  const threads = [...rooms, { id: 'c', kind: 'chat', title: 'Anna' }];
  expect(threadsPage({ threads })?.threads.map(({ title }) => title)).toEqual([
    'Pepe · @user_0',
    'Рере ✨ · @user_1',
    'Anna',
    '🌸',
    '🌺',
    'Alice · @user_5',
    'AIice · @user_6',
    'Emma · @user_7',
    'Ernma · @user_8',
    // What stands last in a long line is cut off.
    `@user_9 · ${long}`,
    `@user_10 · ${long}`,
    'Anna',
  ]);
});
