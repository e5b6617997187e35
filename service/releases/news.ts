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

const NEWS_ZH = [
  {
    ...NEWS_EN[0],
    title: '一句话生成视频',
    body: '描述一个画面，助手就能拍出来。第一条提示已为你备好。',
    prompt: '做一段黎明时分灯塔的短视频',
  },
  { ...NEWS_EN[1], title: '所有作品，一处查看', body: '应用、图片和文档放在一起，最新的排在最前。' },
  { ...NEWS_EN[2], title: '邀请好友', body: '互相聊天，分享助手的成果。' },
];

export const NEWS_ID = 'news-2026-12';
export const newsIn = (language: string) => (language.startsWith('zh') ? NEWS_ZH : NEWS_EN);
