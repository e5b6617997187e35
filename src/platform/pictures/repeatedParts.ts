/** In letters of the markup that is drawn again. */
const MOST_REPEATED = 3_000_000;
/** Of the shortest shapes: each in a group gets what the group names. */
const LETTERS_OF_SHAPE = 20;
/** These are drawn apart, and then joined to the rest. */
const LAYERS = 'mask, pattern, image, filter > *';
const LETTERS_OF_LAYER = 3000;
const DEEPEST = 200;
/** In letters of styles, for each part: browsers go through all of them when they draw, too. */
const MOST_STYLED = 200_000_000;
/** Long styles keep a browser busy, or end it, with few parts. */
const FEWEST_PARTS = 2000;
/** As drawing programs write them, by the hundred: browsers find whom such a rule is for at once. */
const PLAIN_RULE = /(?<=^|\})\s*([.#][\w-]+(?:\s*,\s*[.#][\w-]+)*\s*)(\{[^{}]*\})/g;
/** Names of others that styles give to parts. */
const MOST_MOVED = 100_000;

const GRADIENTS = 'linearGradient, radialGradient';
/** What is for the part itself, not for each one in it. */
const OF_WHOLE = /^(clip-path|mask|filter)/;
const NAME = /url\(\s*["']?#([^"'()\s\\]+)["']?\s*\)/gi;
/** Another address than that of a part, or letters that may stand for one. */
const ELSEWHERE = /url\(|image-set|\\|\ball:/i;

const namesIn = (value: string) => Array.from(value.matchAll(NAME), ([, name = '']) => name);
const leadsElsewhere = (value: string) => ELSEWHERE.test(value.replace(NAME, ''));

/** In letters of rules, each as often as a browser may look at it. */
function workOfStyles(written: string, parts: NodeListOf<Element>): number {
  const named = new Map<string, number>();
  for (const { id, classList } of parts)
    for (const name of [`#${id}`, ...Array.from(classList, (one) => `.${one}`)])
      named.set(name, (named.get(name) ?? 0) + 1);
  let work = 0;
  const others = written.replace(PLAIN_RULE, (_, names: string, rule: string) => {
    for (const [name] of names.matchAll(/[.#][\w-]+/g))
      work += rule.length * ((named.get(name) ?? 0) + FEWEST_PARTS);
    return '';
  });
  return work + others.length * (parts.length + FEWEST_PARTS);
}

/** Style sheets name parts, too. Those names move to whom they are for, where they can be counted. */
function moveNames(drawing: Document) {
  const isLight = (value: string) =>
    namesIn(value).every((name) => drawing.getElementById(name)?.matches(GRADIENTS));
  // Rules within others stay where they are.
  const repeats = (rule: string) => rule.includes('inherit') && /mask|clip-path|filter/.test(rule);
  const isKept = (rule: CSSRule) =>
    rule instanceof CSSFontFaceRule ||
    (isLight(rule.cssText) && !leadsElsewhere(rule.cssText) && !repeats(rule.cssText));
  const styles = [...drawing.querySelectorAll('style')];
  // Without the letters of fonts.
  const written = styles.map(({ textContent }) => textContent.replace(/[\w+/=]{99,}/g, '')).join('');
  if (workOfStyles(written, drawing.querySelectorAll('*')) > MOST_STYLED) {
    for (const style of styles) style.remove();
    return;
  }
  let left = MOST_MOVED;
  // The last rule wins.
  for (const style of styles.reverse()) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(style.textContent);
    const rules = [...sheet.cssRules];
    for (const rule of rules.toReversed()) {
      if (!(rule instanceof CSSStyleRule)) continue;
      for (const name of [...rule.style]) {
        const value = rule.style.getPropertyValue(name);
        if (isLight(value) && !OF_WHOLE.test(name) && !name.startsWith('marker')) continue;
        rule.style.removeProperty(name);
        if (left < 0) continue;
        const styled = drawing.querySelectorAll<SVGElement>(rule.selectorText);
        left -= styled.length;
        for (const part of styled)
          if (!part.style.getPropertyValue(name)) part.style.setProperty(name, value);
      }
    }
    style.textContent = rules
      .filter(isKept)
      .map(({ cssText }) => cssText)
      .join('\n');
  }
}

type Property = { name: string; value: string; remove(): void };

function propertiesOf(part: SVGElement): Property[] {
  const attributes = [...part.attributes].map((attribute) => ({
    name: attribute.localName,
    value: attribute.value,
    remove: () => part.removeAttributeNode(attribute),
  }));
  const style = attributes.find(({ name }) => name === 'style');
  if (!style || !/[(\\]|inherit/.test(style.value)) return attributes;
  const styles = Array.from(part.style, (name) => ({
    name,
    value: part.style.getPropertyValue(name),
    remove: () => part.style.removeProperty(name),
  }));
  return [...attributes.filter((one) => one !== style), ...styles];
}

/**
 * Arrowheads, patterns and the letters of charts are drawn as often as they are named. What names others itself could stand
 * for billions: so parts lose the names of whatever would take too long, or lies outside of the drawing.
 */
export function limitRepetition(drawing: Document) {
  moveNames(drawing);
  let left = MOST_REPEATED;
  const sizes = new Map<Node, number>();

  const sizeOfNamed = (name: string, depth: number) => {
    const named = drawing.getElementById(name);
    if (named?.matches(GRADIENTS)) return 0;
    return named ? sizeOf(named, depth) : Number.POSITIVE_INFINITY;
  };

  /** With all that is drawn for it again. */
  const sizeOf = (part: Node, depth = 0): number => {
    if (!(part instanceof SVGElement)) return part.textContent?.length ?? 0;
    const known = sizes.get(part);
    if (known !== undefined) return known;
    // What names itself has no end.
    sizes.set(part, Number.POSITIVE_INFINITY);
    if (depth > DEEPEST) {
      part.remove();
      return 0;
    }
    let size = part.matches(LAYERS) ? LETTERS_OF_LAYER : LETTERS_OF_SHAPE;
    for (const child of [...part.childNodes]) size += sizeOf(child, depth + 1);
    for (const { name, value, remove } of propertiesOf(part)) {
      const isLink = name === 'href';
      // The text of a picture is no size.
      if (isLink && part.localName === 'image') continue;
      size += value.length;
      const isOfWhole = OF_WHOLE.test(name);
      const times = isLink || isOfWhole ? 1 : size / LETTERS_OF_SHAPE;
      const names = isLink ? [value.trim().slice(1)] : namesIn(value);
      const isOut = leadsElsewhere(value) || (isOfWhole && value.includes('inherit'));
      const more = names.reduce(
        (sum, named) => sum + sizeOfNamed(named, depth + 1) * times,
        isOut ? Infinity : 0,
      );
      if (more > left) remove();
      else {
        left -= more;
        size += more;
      }
    }
    sizes.set(part, size);
    return size;
  };
  sizeOf(drawing.documentElement);
}
