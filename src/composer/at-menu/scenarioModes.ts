import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import type { IconName } from '@/ui/icons/Ionicons';

export const SCENARIO_MODES = ['image', 'video'] as const;
export type Scenario = (typeof SCENARIO_MODES)[number];

export const SCENARIO_ICONS = {
  image: { icon: 'image-outline', color: '#8B5CF6' },
  video: { icon: 'videocam-outline', color: '#EC4899' },
} as const satisfies Record<Scenario, { icon: IconName; color: string }>;

export const isScenarioChip = (value: unknown): value is Scenario =>
  SCENARIO_MODES.some((scenario) => scenario === value);

type Texts = {
  label: string;
  hint: string;
  placeholder: string;
};

const COPY: Record<'en' | 'zh-CN' | 'zh-TW', Record<Scenario, Texts>> = inlineCopy({
  en: {
    image: {
      label: 'Images',
      hint: 'Create or edit',
      placeholder: 'Describe the image to create or edit…',
    },
    video: { label: 'Videos', hint: 'From text or a photo', placeholder: 'Describe the video to create…' },
  },
  'zh-CN': {
    image: { label: '图片', hint: '画图、P 图都行', placeholder: '描述想画或想改的图片…' },
    video: { label: '视频', hint: '一句话或照片变短片', placeholder: '描述想生成的视频画面…' },
  },
  'zh-TW': {
    image: { label: '圖片', hint: '畫圖、修圖都行', placeholder: '描述想畫或想改的圖片…' },
    video: { label: '影片', hint: '一句話或照片變短片', placeholder: '描述想生成的影片畫面…' },
  },
});

/** Null for unknown scenarios, which occur in old messages. */
export const scenarioCopy = (scenario: unknown, language: UiLanguage): Texts | null =>
  isScenarioChip(scenario) ? COPY[copyLang(language)][scenario] : null;
