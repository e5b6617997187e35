/** In letters, as in browsers: a few photos. A page that stores more learns so, and can say it. */
export const MOST_KEPT = 5_000_000;

/**
 * A page without an origin may keep nothing, and many stop when they try. What this one keeps goes with it. Its items are
 * properties, as pages expect of a storage.
 */
export const PASSING_STORAGE = `<script>{
  const { Storage } = window;
  const { prototype } = Storage;
  // Pages add to what a storage can do, or change it.
  const { constructor, ...abilities } = Object.getOwnPropertyDescriptors(class {
    get length() { return Object.keys(this).length; }
    key(place) { return Object.keys(this)[place] ?? null; }
    getItem(name) { return Object.getOwnPropertyDescriptor(this, name)?.value ?? null; }
    setItem(name, text) { this[name] = text; }
    removeItem(name) { delete this[name]; }
    clear() { for (const name of Object.keys(this)) delete this[name]; }
  }.prototype);
  Object.defineProperties(prototype, abilities);
  const set = (items, name, given) => {
    const text = String(given);
    const others = Object.keys(items).filter((key) => key !== name);
    const kept = others.reduce((sum, key) => sum + key.length + items[key].length, 0);
    if (kept + name.length + text.length > ${MOST_KEPT})
      throw new DOMException('There is no room for "' + name + '".', 'QuotaExceededError');
    // Many pages keep the same again with each press.
    if (window.event && items[name] !== text) window.event.hasStored = true;
    return Reflect.defineProperty(items, name, { value: text, writable: true, enumerable: true, configurable: true });
  };
  // An item may be called "length" or "key", and the storage still has both.
  const get = (items, name, storage) => {
    if (name !== 'setItem') Storage.isRead = true;
    return Reflect.get(name in prototype ? prototype : items, name, storage);
  };
  for (const name of ['localStorage', 'sessionStorage'])
    Object.defineProperty(window, name, { value: new Proxy(Object.create(prototype), { get, set }) });
}</script>`;
