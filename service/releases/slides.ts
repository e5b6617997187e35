/*
 * Describes the showcase slides and draws them as PNG pictures. slidesIn lists them with their
 * words and a picture address; that address carries the id and the language, which drawSlide later
 * receives to draw the same words into the picture. Both choose the words through wordsOf.
 */
import sharp from 'sharp';

/**
 * The drawings and the text positions below are written for this size: 540 is the middle of the
 * width, and the hills and the sea reach down to 2160. Another size means changing those numbers
 * too.
 */
const WIDTH = 1080;
const HEIGHT = 2160;

/**
 * The words are put into the SVG as they stand, so they must not contain "&" or "<".
 */
const SLIDES = [
  {
    id: 'harbour',
    bg: '#16324f',
    drawing: `<circle cx="760" cy="420" r="130" fill="#ffd27a"/>
<path d="M0 1000 Q270 930 540 1000 T1080 1000 V2160 H0Z" fill="#1f5d7a"/>
<path d="M250 980 h420 l-70 110 h-280z" fill="#e8e4da"/><path d="M450 960 V620 L640 940Z" fill="#f6f2ea"/>`,
    words: {
      en: ['Work that goes on at sea', 'Your assistant keeps at it while you are away.'],
      zh: ['你在远方，工作不停', '离开手机，助手照常工作。'],
      'zh-TW': ['你在遠方，工作不停', '離開手機，助手照常工作。'],
      ja: ['海の上でも仕事は進む', '離れている間も、アシスタントが続けます。'],
      ko: ['바다 위에서도 계속되는 일', '자리를 비워도 어시스턴트가 이어서 해요.'],
      es: ['El trabajo sigue en alta mar', 'Tu asistente continúa mientras no estás.'],
      pt: ['O trabalho segue em alto-mar', 'Seu assistente continua enquanto você está fora.'],
      id: ['Kerja tetap berjalan di laut', 'Asisten Anda terus bekerja saat Anda pergi.'],
      vi: ['Ra khơi, việc vẫn chạy', 'Trợ lý vẫn làm việc khi bạn vắng mặt.'],
    },
  },
  {
    id: 'garden',
    bg: '#2f4a2c',
    drawing: `<circle cx="300" cy="380" r="110" fill="#f3f0cf"/>
<path d="M0 1060 Q300 820 620 1010 T1080 940 V2160 H0Z" fill="#4c7a45"/>
<path d="M520 1000 V640" stroke="#5b3d28" stroke-width="36"/><circle cx="520" cy="600" r="170" fill="#7fb069"/>`,
    words: {
      en: ['Ideas grow here', 'Notes, pictures and small apps from one chat.'],
      zh: ['想法在这里生长', '笔记、图片和小应用，都来自一次对话。'],
      'zh-TW': ['想法在這裡生長', '筆記、圖片和小應用，都來自一次對話。'],
      ja: ['アイデアはここで育つ', 'メモも画像も小さなアプリも、1つのチャットから。'],
      ko: ['아이디어가 자라는 곳', '메모, 이미지, 작은 앱까지 하나의 채팅에서.'],
      es: ['Aquí crecen las ideas', 'Notas, imágenes y pequeñas apps desde un solo chat.'],
      pt: ['Aqui as ideias crescem', 'Notas, imagens e pequenos apps em um só chat.'],
      id: ['Ide tumbuh di sini', 'Catatan, gambar, dan aplikasi kecil dari satu obrolan.'],
      vi: ['Ý tưởng nảy mầm ở đây', 'Ghi chú, hình ảnh và ứng dụng nhỏ từ một cuộc trò chuyện.'],
    },
  },
] as const;

type Slide = (typeof SLIDES)[number];

/**
 * Compared by prefix, and the first match wins. "zh-TW" must stay before "zh", which would match
 * it as well.
 */
const LANGUAGES = ['zh-TW', 'zh', 'ja', 'ko', 'es', 'pt', 'id', 'vi'] as const;

/**
 * "pt-BR" starts with "pt" and gets those words. A language that matches nothing, as "fr", gets
 * English.
 */
const wordsOf = (slide: Slide, language: string) =>
  slide.words[LANGUAGES.find((one) => language.startsWith(one)) ?? 'en'];

export const slidesIn = (language: string) =>
  SLIDES.map((slide) => {
    const { id, bg } = slide;
    const [title, sub] = wordsOf(slide, language);
    return { id, bg, title, sub, image: `/api/app/showcase/${id}.png?lang=${language}` };
  });

/**
 * Gives null for an unknown id, which the route turns into a 404.
 */
export async function drawSlide(id: string, language: string): Promise<Buffer<ArrayBuffer> | null> {
  const slide = SLIDES.find((one) => one.id === id);
  if (!slide) return null;
  const [title, sub] = wordsOf(slide, language);
  const words = `<g font-family="sans-serif" fill="#fff" text-anchor="middle"><text x="540" y="210" font-size="68"
 font-weight="700">${title}</text><text x="540" y="275" font-size="34" opacity="0.8">${sub}</text></g>`;
  // SVG paints in order: the background first, then the drawing, and the words on top.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}">
<rect width="100%" height="100%" fill="${slide.bg}"/>${slide.drawing}${words}</svg>`;
  return Buffer.from(await sharp(Buffer.from(svg)).png().toBuffer());
}
