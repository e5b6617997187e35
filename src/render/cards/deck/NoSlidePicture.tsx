import { TileNote } from '@/files/sent/TileNote';
import { useCopy } from '@/i18n/useCopy';

const COPY = {
  en: { noPicture: 'No preview' },
  'zh-CN': { noPicture: '无预览图' },
  'zh-TW': { noPicture: '無預覽圖' },
};

export const NoSlidePicture = ({ color }: { color: string }) => (
  <TileNote icon="image-outline" text={useCopy(COPY).noPicture} color={color} />
);
