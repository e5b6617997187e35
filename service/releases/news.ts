/**
 * Holds the announcements for the "what's new" view and translates them. The English list is the
 * base: it alone has the keys and the cta values, and its order is the order of the answer. newsIn
 * lays the words of a language over it by position, so the lists in WORDS must follow the same
 * order. An item added, moved or removed here needs the same change in each language.
 */
const NEWS_EN = [
  {
    key: 'video',
    title: 'Clips from a sentence',
    body: 'Describe a scene, and the assistant films it. Your first one is prepared.',
    cta: 'chat',
    prompt: 'Make a short video of a lighthouse at dawn',
  },
  {
    key: 'photo-video',
    title: 'All your creations in one place',
    body: 'Apps, pictures and documents stand together, the newest first.',
    cta: 'works',
  },
  {
    key: 'friends',
    title: 'Bring your friends',
    body: 'Write to each other, and share what the assistant made.',
    cta: 'invite',
  },
];

/**
 * The translatable part of an announcement. Without a prompt of its own, a translation keeps the
 * English one, if there is one.
 */
type Words = Readonly<{ title: string; body: string; prompt?: string }>;

/**
 * Keys are either a full language tag, as "zh-TW", or two letters. English has no entry, because
 * the base list already contains it.
 */
const WORDS: Readonly<Partial<Record<string, readonly Words[]>>> = {
  zh: [
    {
      title: '一句话生成视频',
      body: '描述一个画面，助手就能拍出来。第一条提示已为你备好。',
      prompt: '做一段黎明时分灯塔的短视频',
    },
    { title: '所有作品，一处查看', body: '应用、图片和文档放在一起，最新的排在最前。' },
    { title: '邀请好友', body: '互相聊天，分享助手的成果。' },
  ],
  'zh-TW': [
    {
      title: '一句話生成影片',
      body: '描述一個畫面，助手就能拍出來。第一則提示已為你準備好。',
      prompt: '做一段黎明時分燈塔的短片',
    },
    { title: '所有作品，一處查看', body: '應用、圖片和文件放在一起，最新的排在最前面。' },
    { title: '邀請好友', body: '互相聊天，分享助手的成果。' },
  ],
  ja: [
    {
      title: 'ひとことから動画に',
      body: '場面を説明すると、アシスタントが動画にします。最初の一文は用意してあります。',
      prompt: '夜明けの灯台の短い動画を作って',
    },
    {
      title: '作品をすべて1か所に',
      body: 'アプリ、画像、文書がまとまり、新しいものから並びます。',
    },
    { title: '友だちを招待', body: 'メッセージを送り合い、アシスタントが作ったものを共有できます。' },
  ],
  ko: [
    {
      title: '한 문장으로 만드는 동영상',
      body: '장면을 설명하면 어시스턴트가 영상으로 만들어요. 첫 문장은 준비해 두었어요.',
      prompt: '새벽녘 등대의 짧은 동영상을 만들어 줘',
    },
    { title: '모든 작업물을 한곳에', body: '앱, 이미지, 문서가 최신순으로 모여 있어요.' },
    { title: '친구 초대', body: '메시지를 주고받고 어시스턴트가 만든 것을 공유하세요.' },
  ],
  es: [
    {
      title: 'Videos a partir de una frase',
      body: 'Describe una escena y el asistente la filma. La primera ya está preparada.',
      prompt: 'Haz un video corto de un faro al amanecer',
    },
    {
      title: 'Todas tus creaciones en un solo lugar',
      body: 'Apps, imágenes y documentos están juntos, primero lo más nuevo.',
    },
    { title: 'Invita a tus amigos', body: 'Escríbanse y compartan lo que hizo el asistente.' },
  ],
  pt: [
    {
      title: 'Vídeos a partir de uma frase',
      body: 'Descreva uma cena e o assistente a filma. A primeira já está pronta.',
      prompt: 'Faça um vídeo curto de um farol ao amanhecer',
    },
    {
      title: 'Todas as suas criações em um só lugar',
      body: 'Apps, imagens e documentos ficam juntos, os mais novos primeiro.',
    },
    { title: 'Convide seus amigos', body: 'Conversem e compartilhem o que o assistente fez.' },
  ],
  id: [
    {
      title: 'Video dari satu kalimat',
      body: 'Jelaskan sebuah adegan, asisten akan membuat videonya. Yang pertama sudah disiapkan.',
      prompt: 'Buat video pendek mercusuar saat fajar',
    },
    {
      title: 'Semua karya Anda di satu tempat',
      body: 'Aplikasi, gambar, dan dokumen berkumpul, yang terbaru lebih dulu.',
    },
    { title: 'Ajak teman Anda', body: 'Saling berkirim pesan dan bagikan hasil karya asisten.' },
  ],
  vi: [
    {
      title: 'Video từ một câu',
      body: 'Mô tả một cảnh, trợ lý sẽ dựng thành video. Câu đầu tiên đã được soạn sẵn.',
      prompt: 'Làm một video ngắn về ngọn hải đăng lúc bình minh',
    },
    {
      title: 'Mọi tác phẩm ở một nơi',
      body: 'Ứng dụng, hình ảnh và tài liệu nằm cùng nhau, mới nhất ở trên.',
    },
    { title: 'Mời bạn bè', body: 'Nhắn tin cho nhau và chia sẻ những gì trợ lý đã làm.' },
  ],
};

/**
 * Sent along with the announcements and expected back once they were seen; a report with another
 * id is not recorded.
 */
export const NEWS_ID = 'news-2026-12';
export const newsIn = (language: string) => {
  // The full tag is tried first, so "zh-TW" gets its own words. "pt-BR" has no entry and falls
  // back to "pt", while "fr" finds nothing and stays English.
  const words = WORDS[language] ?? WORDS[language.slice(0, 2)];
  // Later spreads win: title, body and prompt are replaced, key and cta stay. Each item is a new
  // object, so the base list is never changed. Where a language has no words for a place, the
  // spread adds nothing and the English item remains.
  return NEWS_EN.map((one, place) => ({ ...one, ...words?.[place] }));
};
