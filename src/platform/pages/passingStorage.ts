/** In letters. A page that stores more learns so, as from any browser, and can say it. */
const MOST_KEPT = 1_000_000;

/**
 * A page without an origin may keep nothing, and many stop when they try. What this one keeps goes with it. Its items are
 * properties, as pages expect of a storage.
 */
export const PASSING_STORAGE = `<script>{
  class Storage {
    get length() { return Object.keys(this).length; }
    key(place) { return Object.keys(this)[place] ?? null; }
    getItem(name) { return Object.hasOwn(this, name) ? this[name] : null; }
    setItem(name, text) {
      const others = Object.keys(this).filter((key) => key !== String(name));
      const kept = others.reduce((sum, key) => sum + key.length + this[key].length, 0);
      if (kept + String(name).length + String(text).length > ${MOST_KEPT})
        throw new DOMException('There is no room for "' + name + '".', 'QuotaExceededError');
      this[name] = String(text);
    }
    removeItem(name) { delete this[name]; }
    clear() { for (const name of Object.keys(this)) delete this[name]; }
  }
  for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { value: new Storage() });
}</script>`;
