/*
 * Checks the search for models, the check of a new key, and the saving of ticked models. The
 * saving tests share startChoice, whose save function leaves each request open until answer
 * settles the oldest one. This lets a test change the choice while a request is still under way.
 */
import { createModelChoice } from './keyModelChoice';
import { findModels, keyFault, keyModelRows, MAX_SHOWN } from './keyModelRows';

test.each([
  ['the start of a listed name is offered as a new model', 'deep', ['deep-1', 'Deep-2'], 'deep'],
  ['a listed name is not offered', ' deep-1 ', ['deep-1'], ''],
  ['an invalid name is not offered', 'a b', [], ''],
  ['a single letter is not offered', 'x', [], ''],
  ['capital letters make another name', 'DEEP-1', ['deep-1'], 'DEEP-1'],
])('%s', (_, search, shown, typed) => {
  // "deep-1" is in two lists, but equal ids are merged into one row, so the search for "deep"
  // finds two rows and not three.
  const found = findModels(keyModelRows(['deep-1'], ['Deep-2', 'other'], ['deep-1']), search);
  expect([found.shown.map(({ id }) => id), found.newModelId]).toEqual([shown, typed]);
});

test('a long list is cut, and the hidden models are counted', () => {
  const rows = keyModelRows(Array.from({ length: 200 }, (_, index) => `m-${index}`));
  // 200 rows less the 80 shown leave 120 hidden.
  expect(findModels(rows, '')).toMatchObject({ shown: { length: MAX_SHOWN }, hiddenCount: 120 });
});

test.each([
  ['sk-1', null, null],
  ['', null, 'INVALID_KEY'],
  ['sk-1\nsk-2', null, 'INVALID_KEY'],
  ['sk-1', 'HTTPS://example.com/v1', null],
  ['sk-1', 'http://example.com/v1', 'INVALID_URL'],
  ['sk-1', 'https://exam ple.com', 'INVALID_URL'],
])('a new key %j at %j', (key, address, fault) => {
  // The address is checked before the key, and null skips that check. Capital letters in "HTTPS"
  // are accepted, and a line break in the key counts as white space.
  expect(keyFault(key, address)).toBe(fault);
});

describe('ticked models', () => {
  function startChoice(saved: readonly string[] = []) {
    const sent: (readonly string[])[] = [];
    const answers: ((failure?: Error) => void)[] = [];
    const failures: unknown[] = [];
    const choice = createModelChoice(saved, {
      save: (models) =>
        new Promise((resolve, reject) => {
          sent.push(models);
          answers.push((failure) => (failure ? reject(failure) : resolve(true)));
        }),
      onFailure: (failure) => failures.push(failure),
    });
    // Settles the oldest open request. setImmediate runs after the waiting promise callbacks, so
    // the next request has been sent by the time this resolves.
    const answer = async (failure?: Error) => {
      answers.shift()?.(failure);
      await new Promise(setImmediate);
    };
    return { choice, sent, answer, failures };
  }

  test('are sent one request at a time, the newest choice last', async () => {
    const { choice, sent, answer } = startChoice();
    for (const id of ['a', 'b', 'c']) choice.toggle(id);
    // The first toggle sends at once. "b" and "c" are ticked while that request is open, so they
    // go out together in the next one.
    expect(sent).toEqual([['a']]);
    await answer();
    expect(sent).toEqual([['a'], ['a', 'b', 'c']]);
    await answer();
    expect(sent).toHaveLength(2);
  });

  test('go back to the saved ones if the server refuses', async () => {
    const { choice, answer, failures } = startChoice(['a']);
    choice.toggle('b');
    await answer();
    choice.toggle('c');
    choice.toggle('d');
    await answer(new Error('TOO_MANY_MODELS'));
    // "b" was confirmed by the first answer. The refusal drops both "c", which was sent, and "d",
    // which was still waiting.
    expect(choice.ticked.get()).toEqual(['a', 'b']);
    expect(failures).toHaveLength(1);
  });

  test('follow other devices until the user changes them here', async () => {
    const { choice } = startChoice(['a']);
    choice.applySaved(['a', 'b']);
    choice.toggle('c');
    // Ignored, because the toggle before it was a change made here.
    choice.applySaved(['a']);
    expect(choice.ticked.get()).toEqual(['a', 'b', 'c']);
  });

  test('wait while the key is being deleted, and are sent if that fails', async () => {
    const { choice, sent, answer } = startChoice();
    let refuse = () => {};
    // deleteKey calls its argument before it first waits, so refuse is already the real function
    // when it is used below.
    const deletion = choice.deleteKey(
      () =>
        new Promise((resolve) => {
          refuse = () => resolve(false);
        }),
    );
    choice.toggle('a');
    expect(sent).toEqual([]);
    refuse();
    expect(await deletion).toBe(false);
    expect(sent).toEqual([['a']]);
    // Settles the request that is still open, so that the save loop ends within the test.
    await answer();
  });
});
