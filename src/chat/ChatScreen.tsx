import { useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { assistantChatTitle } from './handoff/chatTitles';

/** A conversation. "new" is one that isn't kept before something was said in it. */
export function ChatScreen({ forcedId }: { forcedId: string }) {
  const { t } = useTranslation();
  const { ui } = useTheme();
  const { data } = useQuery({
    queryKey: ['conversation', forcedId],
    queryFn: () => api.getConversation(forcedId, { throwOnError: true }),
    enabled: forcedId !== 'new',
  });
  const fallback = t(forcedId === 'new' ? 'drawer.newChat' : 'drawer.assistant');
  return (
    <View style={ui.screen}>
      <ScreenHeader
        title={assistantChatTitle(data?.title, fallback)}
        showBack={false}
        left={<DrawerButton />}
      />
    </View>
  );
}
