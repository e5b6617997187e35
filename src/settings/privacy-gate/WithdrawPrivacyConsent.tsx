/*
 * Shows a settings row that withdraws the privacy consent after a confirmation, then signs the
 * user out and quits the app.
 */
import { useState } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { useUnsentWarning } from '@/auth/useUnsentWarning';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { quitApp } from '@/platform/system/quitApp';
import { useToast } from '@/ui/notices/useToast';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { withdrawCnStorePrivacy } from './storedConsent';

/**
 * Each language needs the same fields, because the component reads them without a fallback.
 */
const TEXTS = {
  en: {
    row: 'Withdraw privacy consent',
    title: 'Withdraw consent?',
    body: 'You will be signed out and QEL AI will close. Next time you open it, you will be asked to agree to the Terms of Service and Privacy Policy again. Your account and data stay; to delete them, use Delete account.',
    confirm: 'Withdraw and quit',
  },
  'zh-CN': {
    row: '撤回隐私政策同意',
    title: '撤回同意？',
    body: '撤回后会退出登录并关闭纳沃AI，下次打开时需要重新阅读并同意《用户协议》和《隐私政策》。账号和数据不会删除，如需删除请用「注销账号」。',
    confirm: '撤回并退出',
  },
  'zh-TW': {
    row: '撤回隱私權政策同意',
    title: '撤回同意？',
    body: '撤回後會登出並關閉纳沃AI，下次開啟時需要重新閱讀並同意《使用者協議》和《隱私權政策》。帳號和資料不會刪除，如需刪除請用「註銷帳號」。',
    confirm: '撤回並退出',
  },
};

export function WithdrawPrivacyConsent() {
  const texts = useCopy(TEXTS);
  const { t } = useTranslation();
  const toast = useToast();
  const { user, signOut } = useAuth();
  const [asking, setAsking] = useState(false);
  // If there is a warning, it follows the normal message after an empty line.
  const unsentWarning = useUnsentWarning(user?.id, asking);

  // The order matters. The consent is withdrawn first, so if that fails, the user sees an error,
  // stays signed in and the app stays open. Quitting comes last, because it would cut off the
  // steps before it.
  const withdraw = async () => {
    try {
      await withdrawCnStorePrivacy();
    } catch {
      return toast.show(t('errors.generic'), 'error');
    }
    // Waits for the sign-out to end before the app quits.
    await signOut();
    quitApp();
  };
  return (
    <SettingsGroup>
      <SettingsRow label={texts.row} onPress={() => setAsking(true)} last />
      <ConfirmSheet
        visible={asking}
        title={texts.title}
        message={unsentWarning ? `${texts.body}\n\n${unsentWarning}` : texts.body}
        confirmLabel={texts.confirm}
        onConfirm={withdraw}
        onClose={() => setAsking(false)}
      />
    </SettingsGroup>
  );
}
