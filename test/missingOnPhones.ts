const OF_ARRAYS = ['toReversed', 'toSorted', 'toSpliced', 'with'];
const OF_INTL = ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter'];

// Removes what phones' engines lack, so that code which needs it fails here, too.

export function takeNewArrayParts(engine: { Array: ArrayConstructor }) {
  for (const name of OF_ARRAYS) Reflect.deleteProperty(engine.Array.prototype, name);
}

export function takeNewIntlParts(engine: { Intl: typeof Intl }) {
  for (const name of OF_INTL) Reflect.deleteProperty(engine.Intl, name);
}

/**
 * Newer engines know Chinese only with its script: for a plain region such as zh-CN they fall back to the
 * device's language.
 */
const UNLISTED = /^zh-[A-Z]{2}$/;
const heard = (language: unknown) => (UNLISTED.test(String(language)) ? 'en' : language);

export function takeUnlistedLocales(engine: { Intl: typeof Intl; Number: NumberConstructor }) {
  for (const name of ['Collator', 'DateTimeFormat', 'NumberFormat'] as const) {
    const construct = (type: typeof Intl.Collator, [language, options]: unknown[]) =>
      Reflect.construct(type, [heard(language), options]);
    Reflect.set(engine.Intl, name, new Proxy(engine.Intl[name], { construct }));
  }
  const write = engine.Number.prototype.toLocaleString;
  engine.Number.prototype.toLocaleString = function (language, options) {
    return Reflect.apply(write, this, [heard(language), options]);
  };
}

/** On Turkish devices "I" becomes "ı" in lower case. */
export function speakTurkish(engine: { String: StringConstructor }) {
  const lower = engine.String.prototype.toLocaleLowerCase;
  engine.String.prototype.toLocaleLowerCase = function (language = 'tr') {
    return Reflect.apply(lower, this, [language]);
  };
}
