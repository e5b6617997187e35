const SMALL = String.raw`[\p{Lm}\p{No}⁺-⁾₊-₎'′°!]`;
const BRACKETS = String.raw`\([^()]*\)`;
const INDEX = String.raw`[_^](?:${BRACKETS}|[A-Za-z\d\p{Lo}]+)`;
const NAME = String.raw`[∂Δ]?\p{L}\p{M}*|\p{Lo}+|\*\*\w+\*\*|[\d.,]+`;
/** "x₁²", "f(x)", "(1+r)ⁿ", "√2": can stand below a line without brackets of its own. */
const SINGLE = new RegExp(
  String.raw`^√?(?:${NAME}|\p{L}'*\(\p{L}${SMALL}*\)|${BRACKETS}|\[[^[\]]*\]|\|[^|]*\|)(?:${SMALL}|${INDEX})*$`,
  'u',
);
const PRODUCT = new RegExp(String.raw`^(?:[\p{L}\p{M}\p{N}⁺-⁾₊-₎.,*_^√∂'′°!|[\]]|${BRACKETS})*$`, 'u');
/** Sides of a figure. "RT" is a product. */
const SIDES = /^[A-HM-Q]{2}\/[A-HM-Q]{2}$/;
const UNDER_ROOT = /^(?:\p{L}\p{M}*|[\d.,]*)[₀-₉]*$/u;

const grouped = (part: string, isWhole: boolean) => (isWhole ? part : `(${part})`);

/** Nothing stands between this and what follows. */
export const isGlued = (before: string): boolean => /[\p{L}\p{M}\p{N})*°∞!\ue001]$/u.test(before);

const closed = (part: string) => part.replace(/^([d∂]\p{No}*) (?=\p{L}[\p{M}\p{No}]*$)/u, '$1');

/** Its signs at both ends stay until it's known what stands beside it. A unit behind it is no factor. */
export function fraction(above: string, below: string, isWord: boolean, hasUnit: boolean): string {
  const [over, under] = [closed(above), closed(below)];
  const isDerivative = over.startsWith('d') && under.startsWith('d') && SINGLE.test(under.slice(1));
  const isWhole = isWord || isDerivative || SIDES.test(`${over}/${under}`) || SINGLE.test(under);
  return `\ue000${grouped(over, PRODUCT.test(over))}/${grouped(under, isWhole)}${hasUnit ? '\ue002' : '\ue001'}`;
}

const FRACTION = /\ue000([^\ue001\ue002]*)([\ue001\ue002])/g;
const FACTOR = /^ ?(?!\p{Script=Han})[\p{L}\p{N}(√∑∏∫∂∇*[\ue000]/u;
const TAKES_NEXT = /(?:[/÷:]|(?:sin|cos|tan|cot|sec|csc|log|ln|lg|exp)h?[\p{Lm}\p{No}⁻]*) *$/u;

/** Fractions get brackets where what stands beside them could be taken for a part of them. */
export const withFractions = (said: string): string =>
  said.replace(FRACTION, (whole, inner: string, end: string, at: number) => {
    const before = said.slice(0, at);
    const after = said.slice(at + whole.length);
    // "sin (x/2)y" isn't "sin(x/2) y".
    if (TAKES_NEXT.test(before)) return `${/\w$/.test(before) && FACTOR.test(after) ? ' ' : ''}(${inner})`;
    const gap = isGlued(before) ? ' ' : '';
    const isFactor = FACTOR.test(after) || (after.startsWith('|') && before.split('|').length % 2 === 1);
    const hasFactor = end === '\ue001' && isFactor && !/^([d∂])\p{No}*\/\(?\1/u.test(inner);
    // "2 1/2" is one number.
    if (hasFactor && /\d$/.test(before) && /^\d+\/\d+$/.test(inner)) return `${gap}${inner} · `;
    if (hasFactor || /^(?:[\^!'′⁺-⁾]| ?%)/.test(after)) return `${gap}(${inner})`;
    return gap + inner + (FACTOR.test(after) ? ' ' : '');
  });

/** "√2 x" is not "√(2x)". */
export function root(degree: string, part: string, before: string, next: string): string {
  const said = `${degree}√${grouped(part, UNDER_ROOT.test(part))}`;
  if (next === '^') return `(${said})`;
  return (degree && isGlued(before) ? ' ' : '') + said + (/^[\w(\\]/.test(next) ? ' ' : '');
}
