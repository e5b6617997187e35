/*
 * Compares formulas with the text expected when a message is copied or shared, then checks that
 * prices, shell variables, bracketed words and unknown commands come through unchanged. The last
 * test joins the same FORMULAS into one reply and cuts it at each length, so a new pair must also
 * hold while it is half written.
 */
import { healStreamingMarkdown } from '@/render/markdown/healStreamingMarkdown';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { cleanShareMarkdown } from '@/render/share-image/shareMarkdown';
import { displayText, prepareReplyText } from './prepareReplyText';

/**
 * Each pair is a source and its expected text. Equations within a line are joined by "; ",
 * displayed ones keep their line break.
 */
const FORMULAS = [
  ['$x^2 - 5x + 6 = 0$, $a = 1$, $2x$, \\( x \\)', 'x² - 5x + 6 = 0, a = 1, 2x, x'],
  ['$x_1 = \\frac{5+1}{2} = 3$', 'x₁ = (5+1)/2 = 3'],
  ['\\(c = \\sqrt{a^2+b^2}\\)', 'c = √(a²+b²)'],
  ['$\\text{H}_2\\text{O}$, $CO_2$, $\\mathrm{SO_4^{2-}}$', 'H₂O, CO₂, SO₄²⁻'],
  ['$90^\\circ$, $25\\,^\\circ\\text{C}$, $5\\sqrt{2}$cm', '90°, 25 °C, 5√2cm'],
  ['点$P(1, 2)$在$y=2x$上，$\\angle A = 60^\\circ$', '点P(1, 2)在y=2x上，∠ A = 60°'],
  ['$E = mc^2$, $\\frac{n(n+1)}{2}$, $2\\sin x$', 'E = mc², n(n+1)/2, 2 sin x'],
  [
    'CO$_2$, Ca(OH)$_2$, Ca$^{2+}$, SO$_4^{2-}$, 10$^6$, 25$^\\circ$C',
    'CO₂, Ca(OH)₂, Ca²⁺, SO₄²⁻, 10⁶, 25°C',
  ],
  ['**$\\vec{a}$的模**, $\\bar{x}$, $A = \\{x \\mid x > 0\\}$', 'a的模, x̄, A = {x ∣ x > 0}'],
  ['$e^{-x^2}$, $x^{\\frac12}$, $\\sqrt[3]{8}$', 'e^(-x²), x^(1/2), ³√8'],
  ['$\\begin{cases} x + y = 5 \\\\ x - y = 1 \\end{cases}$.', 'x + y = 5; x - y = 1.'],
  ['$\\frac{1}{2x}$, $\\frac12 x$, $\\sqrt{2x}$, $\\sqrt{2}x$', '1/(2x), (1/2) x, √(2x), √2 x'],
  ['$\\frac{dy}{dx}$, $\\frac{pV}{RT}$, $2\\frac{1}{2}$', 'dy/dx, pV/(RT), 2 1/2'],
  ['$\\frac{f(x)}{(1+r)^n}$, $\\frac{n!}{k!(n-k)!}$', 'f(x)/(1+r)ⁿ, n!/(k!(n-k)!)'],
  ['\\[ \\int_0^1 x^2 \\, dx = \\sum_{i=1}^{n} a_i \\]', '∫₀¹ x² dx = ∑ᵢ₌₁ⁿ aᵢ'],
  ['$$\\lim_{x \\to 0} \\frac{\\sin x}{x} = 1$$.', 'lim(x → 0) ((sin x)/x) = 1.'],
  ['$$\n\\begin{aligned}\na &= b + 2 \\\\[4pt]\n&= c\n\\end{aligned}\n$$', 'a = b + 2\n= c'],
] as const;

test.each(FORMULAS)('a formula reads as text on the screen, copied and shared: %s', (formula, text) => {
  expect(messageToPlainText(formula)).toBe(text);
  // The shared text is still markdown, so bold marks and escapes are taken out before it is
  // compared.
  expect(cleanShareMarkdown(formula, 'en').replace(/\*\*|\\(?=[\W_])/g, '')).toBe(text);
});

test.each([
  '$5 and $6, US$5/A$6, $1 = ¥7.2, $5k–$6k, 5$ (6$), 5 $ = 4 €, $5$10, 1$-2$',
  '| $5 = basic | $6 = pro |\n|---|---|\n|$|a|$|',
  '营收$5.2B，同比+12%，净利$1B；(单位：$)，汇率($/¥)=7.1，$TSLA',
  '从$5 涨到$ 10，$5 元$',
  'PATH=$HOME/bin:$PATH, if $a > $b and $c < $d, $_GET and $_POST',
  'As Smith wrote \\[1\\]',
  '1. Thai House, $$\n2. Nobu, $$$',
  '\\[Your name\\]',
  '$\\unknown{x}$ `$x^2$`',
])('what is no formula, or none that text can say, stays: %s', (text) => {
  expect(displayText(prepareReplyText(text)).replace(/\\(?=[^\w\s])/g, '')).toBe(
    text.replace(/\\(?=[^\w\s])/g, ''),
  );
});

test('no half formula shows while a reply is written', () => {
  const reply = FORMULAS.map(([formula]) => formula).join('\n\n');
  for (let length = 1; length <= reply.length; length += 1) {
    const written = displayText(prepareReplyText(reply.slice(0, length), { live: true }));
    // A dollar sign may stand only near the end, as in "$5" or "$2x", which could still be a
    // price. A backslash may escape _ or |, and ^ may open a bracket, as in e^(-x²).
    expect(healStreamingMarkdown(written)).not.toMatch(/\$(?!\d*[a-z]?$)|\\(?![_|])|\^(?!\()/);
  }
});
