import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { openPage } from '@/chat/draft/composerPages';
import { changeDraft } from '@/chat/draft/draft';
import { focusComposer } from '@/chat/draft/focusComposer';
import type { OpenChat } from '@/chat/openChat';
import { useChat } from '@/chat/state/ChatContext';
import type { Scenario } from '@/composer/at-menu/scenarioModes';
import { WelcomeShowcase } from '@/composer/WelcomeShowcase';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type WelcomeForm, type WelcomeHeights, welcomeForm } from './welcomeFit';

const FOCUS_AFTER_MS = 60;
const UNMEASURED = { greetingAndCards: 0, cards: 0, tightCards: 0 };

function useWelcomeForm() {
  const heights = useRef<WelcomeHeights>({ available: 0, ...UNMEASURED });
  const [form, setForm] = useState<WelcomeForm>(() => welcomeForm(heights.current));
  const updateHeights = (changes: Partial<WelcomeHeights>) => {
    heights.current = { ...heights.current, ...changes };
    const next = welcomeForm(heights.current);
    setForm((before) =>
      before.greeting === next.greeting && before.showcase === next.showcase ? before : next,
    );
  };
  return { form, updateHeights };
}

function pickShowcase(chat: OpenChat, scenario: Scenario) {
  changeDraft(chat, { scenario: chat.draft.get().scenario === scenario ? null : scenario });
  void selectionAsync();
  setTimeout(() => focusComposer(chat), FOCUS_AFTER_MS);
}

export function Welcome() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn(READING_WIDTH);
  const scenario = chat.draft.use((draft) => draft.scenario);
  const { form, updateHeights } = useWelcomeForm();
  const isComplete = form.greeting && form.showcase === 'full';
  const name = chat.user.name?.trim();
  return (
    <View
      onLayout={({ nativeEvent }) => updateHeights({ available: Math.round(nativeEvent.layout.height) })}
      style={styles.page}
    >
      <View
        onLayout={
          isComplete
            ? ({ nativeEvent }) => updateHeights({ greetingAndCards: Math.round(nativeEvent.layout.height) })
            : undefined
        }
        style={[styles.block, column]}
      >
        {form.greeting && (
          <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
            {name ? t('chat.welcomeBack', { name }) : t('chat.startTitle')}
          </Text>
        )}
        {form.showcase !== 'none' && (
          <WelcomeShowcase
            activeScenario={scenario}
            tight={form.showcase === 'tight'}
            onPick={(choice) => pickShowcase(chat, choice.scenario)}
            onMoreSkills={() => openPage(chat, 'skills')}
            onMoreConnectors={() => openPage(chat, 'connectors')}
            onMeasure={(cards) => updateHeights({ cards })}
            onMeasureTight={(tightCards) => updateHeights({ tightCards })}
            onScaleChange={() => updateHeights(UNMEASURED)}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', overflow: 'hidden' },
  block: { paddingHorizontal: space.lg, gap: space.xl },
  title: { fontSize: 26, lineHeight: 34, fontWeight: '600', letterSpacing: -0.4, textAlign: 'center' },
});
