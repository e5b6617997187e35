import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import type { InlineCopyTable } from '@/i18n/inlineCopy';
import { useLanguage } from '@/i18n/LanguageProvider';
import { useCopy } from '@/i18n/useCopy';
import { voiceCallCanRunInBackground } from '@/platform/sound/callSound';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { useToast } from '@/ui/notices/useToast';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { setVoiceCallPrefs, useVoiceCallPrefs } from './call/callPreferences';
import { VoicePicker } from './picker/VoicePicker';
import { saveVoiceCallVoice } from './voices/chosenVoice';
import { voiceCallErrorText } from './voices/voiceErrorText';
import { resolveVoice } from './voices/voiceList';
import { useVoiceCallVoices } from './voices/voiceListQuery';

const english = {
  title: 'Voice',
  background: 'Background conversations',
  backgroundNote:
    'Keep talking while you use other apps or your phone is locked. When off, leaving QEL AI ends the call.',
  unavailable: 'Voice calls are not available right now',
  dataHome: 'Your chats are kept at the mainland site, which has no voice calls yet.',
  loadFailed: 'Could not load',
  saveFailed: "Couldn't save this voice. Try again",
};

export const VOICE_SETTINGS_COPY: InlineCopyTable<typeof english> = {
  en: english,
  'zh-CN': {
    title: '语音通话',
    background: '后台通话',
    backgroundNote: '使用其他应用或锁屏时继续通话。关闭后，离开纳沃AI就会结束通话。',
    unavailable: '暂时不能使用语音通话',
    dataHome: '你的对话保存在国内站，那里还没有语音通话。',
    loadFailed: '加载失败',
    saveFailed: '没能保存这个声音，请再试一次',
  },
  'zh-TW': {
    title: '語音通話',
    background: '背景通話',
    backgroundNote: '使用其他應用程式或鎖定螢幕時繼續通話。關閉後，離開納沃AI就會結束通話。',
    unavailable: '暫時不能使用語音通話',
    dataHome: '你的對話儲存在內地站，那裡還沒有語音通話。',
    loadFailed: '載入失敗',
    saveFailed: '沒能儲存這個聲音，請再試一次',
  },
};

export function VoiceSettingsScreen() {
  const copy = useCopy(VOICE_SETTINGS_COPY);
  return (
    <SignedInPage>
      {({ id }) => (
        <SettingsScreen title={copy.title}>
          <ScrollView contentContainerStyle={settingsLayout.body} keyboardShouldPersistTaps="handled">
            <VoiceSettings key={id} userId={id} />
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

function VoiceSettings({ userId }: { userId: string }) {
  const copy = useCopy(VOICE_SETTINGS_COPY);
  const toast = useToast();
  const { uiLanguage } = useLanguage();
  const query = useVoiceCallVoices(userId, uiLanguage);
  const list = query.data;

  function choose(voice: string, isSaved: boolean) {
    if (isSaved) return;
    saveVoiceCallVoice(userId, voice).catch((failure) =>
      toast.show(voiceCallErrorText(failure, copy.saveFailed), 'error'),
    );
  }

  if (!list)
    return (
      <View style={settingsLayout.inset}>
        <QueryFeedback query={query} errorText={copy.loadFailed} />
      </View>
    );
  return (
    <>
      {list.enabled ? (
        <VoicePicker data={list} value={resolveVoice(list)} onChange={choose} onNotice={toast.show} />
      ) : (
        <SettingsNote>{list.reason === 'data_home' ? copy.dataHome : copy.unavailable}</SettingsNote>
      )}
      {voiceCallCanRunInBackground() && <BackgroundCalls />}
    </>
  );
}

function BackgroundCalls() {
  const copy = useCopy(VOICE_SETTINGS_COPY);
  const { background } = useVoiceCallPrefs();
  return (
    <>
      <SettingsGroup style={styles.background}>
        <SettingsRow
          last
          icon="phone-portrait-outline"
          label={copy.background}
          trailing={
            <AppSwitch
              accessibilityLabel={copy.background}
              value={background}
              onValueChange={(on) => void setVoiceCallPrefs({ background: on })}
            />
          }
        />
      </SettingsGroup>
      <SettingsNote>{copy.backgroundNote}</SettingsNote>
    </>
  );
}

const styles = StyleSheet.create({ background: { marginTop: 22 } });
