import sharp from 'sharp';

const WIDTH = 1080;
const HEIGHT = 2160;

const SLIDES = [
  {
    id: 'harbour',
    bg: '#16324f',
    drawing: `<circle cx="760" cy="420" r="130" fill="#ffd27a"/>
<path d="M0 1000 Q270 930 540 1000 T1080 1000 V2160 H0Z" fill="#1f5d7a"/>
<path d="M250 980 h420 l-70 110 h-280z" fill="#e8e4da"/><path d="M450 960 V620 L640 940Z" fill="#f6f2ea"/>`,
    en: ['Work that goes on at sea', 'Your assistant keeps at it while you are away.'],
    zh: ['你在远方，工作不停', '离开手机，助手照常工作。'],
  },
  {
    id: 'garden',
    bg: '#2f4a2c',
    drawing: `<circle cx="300" cy="380" r="110" fill="#f3f0cf"/>
<path d="M0 1060 Q300 820 620 1010 T1080 940 V2160 H0Z" fill="#4c7a45"/>
<path d="M520 1000 V640" stroke="#5b3d28" stroke-width="36"/><circle cx="520" cy="600" r="170" fill="#7fb069"/>`,
    en: ['Ideas grow here', 'Notes, pictures and small apps from one chat.'],
    zh: ['想法在这里生长', '笔记、图片和小应用，都来自一次对话。'],
  },
] as const;

const inChinese = (language: string) => language.startsWith('zh');

export const slidesIn = (language: string) =>
  SLIDES.map(({ id, bg, en, zh }) => {
    const [title, sub] = inChinese(language) ? zh : en;
    return { id, bg, title, sub, image: `/api/app/showcase/${id}.png?lang=${language}` };
  });

/** The slide as a poster shows it, with its words in the picture. */
export async function drawSlide(id: string, language: string): Promise<Buffer<ArrayBuffer> | null> {
  const slide = SLIDES.find((one) => one.id === id);
  if (!slide) return null;
  const [title, sub] = inChinese(language) ? slide.zh : slide.en;
  const words = `<g font-family="sans-serif" fill="#fff" text-anchor="middle"><text x="540" y="210" font-size="68"
 font-weight="700">${title}</text><text x="540" y="275" font-size="34" opacity="0.8">${sub}</text></g>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}">
<rect width="100%" height="100%" fill="${slide.bg}"/>${slide.drawing}${words}</svg>`;
  return Buffer.from(await sharp(Buffer.from(svg)).png().toBuffer());
}
