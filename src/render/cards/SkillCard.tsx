import { View } from 'react-native';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { formatStars } from '@/i18n/formatStars';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { joinWithDots } from '@/lib/joinWithDots';
import { pushPage } from '@/navigation/openRoutes';
import type { SkillBody } from '@/render/markup/cardTags';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from './CardFrame';
import { CardRow } from './CardRow';
import { cardStyles } from './cardStyles';

const COPY = {
  en: { added: 'Added · in all your chats', skill: 'Skill', file: '{{0}} file', files: '{{0}} files' },
  'zh-CN': { added: '已添加 · 所有对话可用', skill: '技能', file: '{{0}} 个文件', files: '{{0}} 个文件' },
  'zh-TW': { added: '已新增 · 所有對話可用', skill: '技能', file: '{{0}} 個檔案', files: '{{0}} 個檔案' },
};

export function SkillCard({ data }: { data: SkillBody }) {
  const copy = useCopy(COPY);
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  const { id, added, repo, files } = data;
  const stars = formatStars(data.stars, i18n.language);
  const facts = [
    added ? copy.added : copy.skill,
    stars && `★ ${stars}`,
    repo || fillPlaceholders(files === 1 ? copy.file : copy.files, [files ?? 0]),
  ];
  return (
    <CardFrame onPress={() => pushPage({ pathname: '/skill/[id]', params: { id } })}>
      <CardRow
        leading={
          <View style={[cardStyles(colors).tile, { backgroundColor: colors.ink }]}>
            <Ionicons name="flash-outline" size={20} color={colors.onInk} />
          </View>
        }
        title={data.name || data.slug || ''}
        line={data.description}
        facts={joinWithDots(...facts)}
      />
    </CardFrame>
  );
}
