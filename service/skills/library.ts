import { DAY, serverTime } from '../core/time';

type Names = readonly [zh: string, en: string];

export type Skill = {
  id: string;
  slug: string;
  name_zh: string;
  name_en: string;
  description_zh: string;
  description_en: string;
  icon: string;
  category: string;
  curated: boolean;
  builtin: boolean;
  stars: number;
  repo: string;
  source_url: string;
  pushed_at: string;
  instructions: string;
  /** Id of the skill whose repository contains this one. */
  partOf?: string;
  /** Found only by searching. */
  hidden?: boolean;
  /** Written in the app, with nothing but its instructions. */
  handwritten?: boolean;
};

const REPOSITORY = 'example/office-skills';

function skill(
  slug: string,
  [name_zh, name_en]: Names,
  [description_zh, description_en]: Names,
  icon: string,
  category: string,
  rest: Partial<Skill> = {},
): Skill {
  const repo = rest.repo ?? REPOSITORY;
  return {
    id: `s-${slug}`,
    slug,
    name_zh,
    name_en,
    description_zh,
    description_en,
    icon,
    category,
    curated: true,
    builtin: true,
    stars: 1840,
    repo,
    source_url: `https://github.com/${repo}/blob/main/${slug}/SKILL.md`,
    pushed_at: serverTime(Date.now() - 3 * DAY),
    instructions: `# ${name_en}\n\n${description_en}.\n\n1. Ask what it is for, unless that is clear.\n2. Make a first version at once.\n3. Check it against [the list](checklist.md), then show it.`,
    ...rest,
  };
}

const FEATURED: readonly Skill[] = [
  skill(
    'slides',
    ['幻灯片', 'Slides'],
    ['把提纲做成一套演示文稿', 'Turn an outline into a finished deck'],
    'easel',
    'slides',
    { stars: 28_400 },
  ),
  skill(
    'pitch',
    ['融资路演', 'Pitch deck'],
    ['十二页讲清楚你的生意', 'Tell investors your story in twelve slides'],
    'trending-up',
    'slides',
    { stars: 950 },
  ),
  skill(
    'spreadsheet',
    ['Excel 表格', 'Spreadsheets'],
    ['公式、透视表和图表', 'Formulas, pivot tables and charts'],
    'grid',
    'office',
    { stars: 12_345 },
  ),
  skill(
    'documents',
    ['Word 文档', 'Documents'],
    ['带目录和样式的长文档', 'Long documents with styles and contents'],
    'document-text',
    'office',
  ),
  skill(
    'pdf',
    ['PDF 工具', 'PDF tools'],
    ['合并、拆分、填写表单', 'Merge, split and fill in forms'],
    'folder',
    'office',
    { stars: 99_950 },
  ),
  skill(
    'minutes',
    ['会议纪要', 'Meeting notes'],
    ['从录音到待办事项', 'From a recording to a list of tasks'],
    'mic',
    'office',
  ),
  skill(
    'xhs-notes',
    ['小红书笔记', 'RedNote posts'],
    ['标题、正文和配图', 'Title, text and pictures of a post'],
    'create',
    'xhs',
  ),
  skill(
    'article',
    ['长文写作', 'Articles'],
    ['有出处、有结构的长文', 'Well-built texts that name their sources'],
    'text',
    'writing',
  ),
  skill(
    'letters',
    ['求职信', 'Cover letters'],
    ['针对一个职位写一封信', 'One letter for one job'],
    'mail',
    'career',
  ),
  skill(
    'interview',
    ['模拟面试', 'Mock interview'],
    ['逐题练习并给出反馈', 'Practise the questions and hear how you did'],
    'chatbubbles',
    'career',
  ),
  skill(
    'campaign',
    ['营销方案', 'Campaign plan'],
    ['目标、渠道和预算', 'Goals, channels and budget'],
    'megaphone',
    'marketing',
  ),
  skill(
    'seo',
    ['搜索优化', 'Search ranking'],
    ['检查一个网页并改进它', 'Check a page and make it easier to find'],
    'globe',
    'marketing',
  ),
  skill(
    'budget',
    ['家庭预算', 'Household budget'],
    ['看清钱花在哪里', 'See where the money goes'],
    'calculator',
    'finance',
  ),
  skill(
    'invoice',
    ['发票', 'Invoices'],
    ['开票、催款和记录', 'Write them, remind, and keep track'],
    'receipt',
    'finance',
  ),
  skill(
    'contract',
    ['合同审阅', 'Contract review'],
    ['标出不寻常的条款', 'Mark the clauses that are unusual'],
    'shield',
    'legal',
  ),
  skill(
    'lab-report',
    ['化验单解读', 'Lab results'],
    ['每个数值是什么意思', 'What each value means'],
    'medkit',
    'medical',
  ),
  skill(
    'papers',
    ['文献综述', 'Literature review'],
    ['找到并比较相关研究', 'Find the studies and compare them'],
    'search',
    'research',
  ),
  skill(
    'field-guide',
    ['野外识别', 'Field guide'],
    ['分清苍鹭和白鹳', 'Tell a heron from a stork'],
    'leaf',
    'research',
  ),
  skill(
    'tutor',
    ['一对一辅导', 'Tutor'],
    ['一步一步讲到会为止', 'Step by step, until it is clear'],
    'school',
    'education',
  ),
  skill(
    'poster',
    ['海报设计', 'Posters'],
    ['文字清晰的活动海报', 'Event posters whose words can be read'],
    'color-palette',
    'design',
    { repo: 'example/design-studio' },
  ),
  skill(
    'logo',
    ['标志设计', 'Logos'],
    ['三个方向，各一个草稿', 'Three directions, one draft each'],
    'brush',
    'design',
    { repo: 'example/design-studio' },
  ),
  skill(
    'cut',
    ['视频剪辑', 'Video cuts'],
    ['加字幕，剪成短片', 'Subtitles and short versions'],
    'videocam',
    'media',
  ),
  skill(
    'trip',
    ['旅行计划', 'Trip plans'],
    ['按天排好，留出休息', 'Day by day, with time to rest'],
    'airplane',
    'productivity',
  ),
  skill(
    'review',
    ['代码审查', 'Code review'],
    ['先看正确，再看风格', 'Right first, then readable'],
    'code',
    'coding',
  ),
  skill(
    'refuses',
    ['试试失败', 'Never added'],
    ['添加它总会失败', 'Adding it always fails'],
    'bug',
    'coding',
    { stars: 0 },
  ),
];

const STUDIO: readonly Skill[] = [
  skill(
    'design-studio',
    ['设计工作室', 'Design studio'],
    ['品牌、版式和配色', 'Brand, layout and colour'],
    'sparkles',
    'design',
    {
      repo: 'example/design-studio',
      source_url: 'https://github.com/example/design-studio/tree/main',
      stars: 1_250_000,
    },
  ),
  ...[
    ['brand-voice', '品牌语气', 'Brand voice'],
    ['brand-colours', '品牌配色', 'Brand colours'],
    ['layout-grid', '版式网格', 'Layout grid'],
    ['type-pairs', '字体搭配', 'Type pairs'],
    ...Array.from({ length: 26 }, (_, place) => [
      `exercise-${place + 1}`,
      `练习 ${place + 1}`,
      `Exercise ${place + 1}`,
    ]),
  ].map(([slug = '', zh = '', en = '']) =>
    skill(
      slug,
      [zh, en],
      [`${zh}的做法`, `How the studio does ${en.toLowerCase()}`],
      'color-palette',
      'design',
      {
        repo: 'example/design-studio',
        partOf: 's-design-studio',
        hidden: true,
      },
    ),
  ),
];

const HIDDEN = skill(
  'haiku',
  ['俳句', 'Haiku'],
  ['三行写一个瞬间', 'A moment in three lines'],
  'leaf',
  'writing',
  {
    curated: false,
    hidden: true,
    stars: 7,
  },
);

const SUBJECTS: readonly Names[] = [
  ['搬家', 'Moving'],
  ['旅行', 'Travel'],
  ['婚礼', 'Wedding'],
  ['开学', 'School'],
  ['健身', 'Fitness'],
  ['阅读', 'Reading'],
  ['烹饪', 'Cooking'],
  ['园艺', 'Garden'],
  ['宠物', 'Pet'],
  ['汽车', 'Car'],
  ['节日', 'Holiday'],
  ['睡眠', 'Sleep'],
  ['家务', 'Household'],
];
const FORMS: readonly Names[] = [
  ['清单', 'checklist'],
  ['计划', 'planner'],
  ['日历', 'calendar'],
  ['预算', 'budget'],
  ['日志', 'log'],
  ['提醒', 'reminders'],
  ['指南', 'guide'],
  ['目标', 'goals'],
  ['问答', 'questions'],
  ['回顾', 'review'],
];

/** Enough for three pages of one category. */
const EVERYDAY = SUBJECTS.flatMap(([subjectZh, subject]) =>
  FORMS.map(([formZh, form]) =>
    skill(
      `${subject.toLowerCase()}-${form}`,
      [`${subjectZh}${formZh}`, `${subject} ${form}`],
      [`${subjectZh}的${formZh}，一次就好`, `A ${form} for ${subject.toLowerCase()}, made in one go`],
      'list',
      'productivity',
      { curated: false, repo: 'example/everyday', stars: 320 },
    ),
  ),
);

export const SKILL_LIBRARY: readonly Skill[] = [...FEATURED, ...STUDIO, HIDDEN, ...EVERYDAY];
