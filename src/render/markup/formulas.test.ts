import { healStreamingMarkdown } from '@/render/markdown/healStreamingMarkdown';
import { newParser } from '@/render/markdown/markdownParser';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { cleanShareMarkdown } from '@/render/share-image/shareMarkdown';
import { displayText, prepareReplyText } from './prepareReplyText';

const FORMULAS = [
  ['$x^2 - 5x + 6 = 0$, $a = 1$, \\( x \\)', 'x² - 5x + 6 = 0, a = 1, x'],
  ['$x_1 = \\frac{5+1}{2} = 3$', 'x₁ = (5+1)/2 = 3'],
  ['\\(c = \\sqrt{a^2+b^2}\\)', 'c = √(a²+b²)'],
  ['$\\text{H}_2\\text{O}$, $CO_2$, $\\mathrm{SO_4^{2-}}$', 'H₂O, CO₂, SO₄²⁻'],
  ['$90^\\circ$, $25\\,^\\circ\\text{C}$, $5\\sqrt{2}$cm', '90°, 25 °C, 5√2cm'],
  ['是$\\triangle ABC$，点$P(1, 2)$在$y=2x$上', '是△ABC，点P(1, 2)在y=2x上'],
  ['$E = mc^2$, $\\frac{n(n+1)}{2}$, $2\\sin x$', 'E = mc², n(n+1)/2, 2 sin x'],
  [
    'CO$_2$, H$_2$O, Ca(OH)$_2$, Ca$^{2+}$, SO$_4^{2-}$, SO$_4$$^{2-}$',
    'CO₂, H₂O, Ca(OH)₂, Ca²⁺, SO₄²⁻, SO₄²⁻',
  ],
  ['**5 m$^3$**, 10$^6$, x$_1$, T$_{\\text{max}}$, $^{14}$C, PM$_{2.5}$', '5 m³, 10⁶, x₁, Tₘₐₓ, ¹⁴C, PM₂.₅'],
  ['25$^\\circ$C, 25$^{\\circ}$C, 25$^\\circ C$, 25 $^\\circ\\text{C}$', '25°C, 25°C, 25°C, 25 °C'],
  ['2$\\frac{1}{2}$ cups', '2 1/2 cups'],
  ['**$\\vec{a}$的模**', 'a的模'],
  ['$y = \\sin\\frac{\\pi}{2}x$, $P^*$ and $Q^*$', 'y = sin (π/2)x, P∗ and Q∗'],
  ['$e^{-x^2}$, $x^{\\frac12}$, $\\sqrt[3]{8}$', 'e^(-x²), x^(1/2), ³√8'],
  ['$|\\vec{a}|$, $\\bar{x}$, $A = \\{x \\mid x > 0\\}$', '|a|, x̄, A = {x ∣ x > 0}'],
  ['$\\begin{cases} x + y = 5 \\\\ x - y = 1 \\end{cases}$.', 'x + y = 5; x - y = 1.'],
  ['$p(x) = [x+1](x-2)$, $5 \\times \\$3 = \\$15$, $\\$20$', 'p(x) = [x+1](x-2), 5 × $3 = $15, $20'],
  ['$\\frac{1}{2x}$, $\\frac12 x$, $\\sqrt{2x}$, $\\sqrt{2}x$', '1/(2x), (1/2) x, √(2x), √2 x'],
  ['$\\frac{km}{h}$, $\\frac{dy}{dx}$, $\\frac{AB}{CD}$, $\\frac{pV}{RT}$', 'km/h, dy/dx, AB/CD, pV/(RT)'],
  ['$\\frac{\\text{g}}{\\text{cm}^3}$, $\\frac34\\,\\text{h}$, $2\\frac12x$', 'g/cm³, 3/4 h, 2 1/2 · x'],
  ['$\\frac ab \\div \\frac cd$, $\\sin\\frac x2$, $e^{RT}$', 'a/b ÷ (c/d), sin(x/2), e^(RT)'],
  ['$\\frac{f(x)}{(1+r)^n}$, $\\frac{n!}{k!(n-k)!}$', 'f(x)/(1+r)ⁿ, n!/(k!(n-k)!)'],
  ['$\\ce{CH4 + 2O2 -> CO2 + 2H2O}$', 'CH₄ + 2O₂ → CO₂ + 2H₂O'],
  ['$\\ce{Ba^2+ + SO4^2- <=> BaSO4 v}$, $\\ce{Na+(aq)}$', 'Ba²⁺ + SO₄²⁻ ⇌ BaSO₄↓, Na⁺(aq)'],
  ['$\\ce{CuSO4.5H2O ->[\\Delta] H2O ^}$, $\\ce{^14_6C}$', 'CuSO₄·5H₂O —Δ→ H₂O↑, ¹⁴₆C'],
  ['$2H_2O \\xlongequal[a]{通电} 2H_2\\uparrow$, $F_{浮} = G$', '2H₂O =通电, a= 2H₂↑, F_浮 = G'],
  ['$\\binom{5}{2}$, $\\{1, 2, 3\\}$, $\\complement_U A$, $\\odot O$', 'C(5, 2), {1, 2, 3}, ∁_U A, ⊙O'],
  ['$\\begin{pmatrix} 1 & -2 \\\\ 3 & 4 \\\\ \\end{pmatrix}^{-1}$', '(1, -2; 3, 4)⁻¹'],
  ['$dv = e^x dx$, $ds = v dt$, $dW = F dx$', 'dv = eˣ dx, ds = v dt, dW = F dx'],
  ['$2x dx$, $f(x)dx$, $P dx + Q dy$, $dy/dx$, $2xdx$', '2x dx, f(x)dx, P dx + Q dy, dy/dx, 2xdx'],
  ['当$x = 5 米$，$v = 72 千米/时$时', '当x = 5 米，v = 72 千米/时时'],
  ['$x = 1 \\quad y = 2$, $\\mathbf{A}\\mathbf{x}$', 'x = 1\u2003y = 2, A x'],
  ['$$x_{1,2} = \\frac{5 \\pm 1}{2}$$', 'x₁,₂ = (5 ± 1)/2'],
  ['\\[ \\int_0^1 x^2 \\, dx = \\sum_{i=1}^{n} a_i \\]', '∫₀¹ x² dx = ∑ᵢ₌₁ⁿ aᵢ'],
  ['$$\\lim_{x \\to 0} \\frac{\\sin x}{x} = 1$$.', 'lim(x → 0) (sin x)/x = 1.'],
  ['$$\n\\begin{aligned}\na &= b + 2 \\\\[4pt]\n&= c\n\\end{aligned}\n$$', 'a = b + 2\n= c'],
  [
    '$$f(x) = \\begin{cases} x, & x \\ge 0 \\\\ - x & \\text{else} \\end{cases}$$',
    'f(x) =\nx, x ≥ 0\n-x, else',
  ],
] as const;

test.each(FORMULAS)('a formula reads as text on the screen, copied and shared: %s', (formula, text) => {
  expect(messageToPlainText(formula)).toBe(text);
  expect(cleanShareMarkdown(formula, 'en').replace(/\*\*|\\(?=[\W_])/g, '')).toBe(text);
});

test.each([
  '$5 and $6, US$5/A$6, $1 = ¥7.2, $5k–$6k, 5$ (6$), 5 $ = 4 €, $5$10, 1$-2$',
  '50 $ x 12 = 600 $',
  '| $5 = basic | $6 = pro |\n|---|---|\n|$|a|$|',
  '营收$5.2B，同比+12%，净利$1B；(单位：$)，汇率($/¥)=7.1，$TSLA',
  'PATH=$HOME/bin:$PATH, $a$b, $x=$a+$b, $i=$((i+1)), if $a > $b and $c < $d',
  '从$5 涨到$ 10，$5 元$，$dx in 1..3; $dy, $dx/$dy, $db$, $idx$, $x = 5 元，$y = 6 元',
  'costs $3x more than $y, $name$, $first_name$, $URL$, =$A$1+$B$2, A$=B$',
  '^abc$ or ^a=b$, (x|y)$, ^a$|^b$, ^abc$^, ^$',
  '$_GET, $_POST and $_SERVER, $_, a$^b, "$_$x", a$_b$c, gcc $^ -o $@, $_ID$, cost $5 and US$_6',
  '$0.\\overline{3}$, $\\overline{A+B}$, $x = 1 \\end{PIN 4711}$, $\\begin{cases of 4711} x \\end{cases}$',
  '$\\ce{A \\hidden{4711} B}$, $\\begin{pmatrix} 1 \\end{4711}$, $\\begin{pmatrix} 1 & & 3 \\end{pmatrix}$, $\\{HOME\\}$, $\\xrightarrow[4711 x$, $x \\overset{2}{=} y$',
  'Interest: $1000 \\times 0.05 = $50 per year, **$5** for C:\\temp and **$6**',
  'As Smith wrote \\[1\\]',
  "1. Luigi's\n   $$\n   Closed on Monday\n2. Thai House\n   $$\n   Closed on Sunday",
  '\\[Your name\\]',
  '$$\\begin{tikzcd} 1 & 2 \\end{tikzcd}$$ $\\unknown{x}$ `$x^2$`',
])('what is no formula, or none that text can say, stays: %s', (text) => {
  expect(displayText(prepareReplyText(text)).replace(/\\(?=[^\w\s])/g, '')).toBe(
    text.replace(/\\(?=[^\w\s])/g, ''),
  );
});

test('a formula with bars stays in its cell', () => {
  const shown = displayText(prepareReplyText('|a|b|\n|---|---|\n| $\\lvert x \\rvert$ | the value |'));
  expect(newParser().render(shown)).toContain('<td>| x |</td>\n<td>the value</td>');
});

test('no half formula shows while a reply is written', () => {
  const reply = FORMULAS.map(([formula]) => formula)
    .filter((formula) => !/\\\$|\d\$[\\^]/.test(formula))
    .join('\n\n');
  for (let length = 1; length <= reply.length; length += 1) {
    const written = displayText(prepareReplyText(reply.slice(0, length), { live: true }));
    expect(healStreamingMarkdown(written)).not.toMatch(/\$(?!\d+$)|\\(?![_|])|\^(?!\()/);
  }
});
